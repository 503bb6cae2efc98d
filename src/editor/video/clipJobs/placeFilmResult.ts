import type { AppJob } from "../../../jobs/appJob.ts";
import { logError } from "../../../platform/log/appLog.ts";
import type { FilmSteps } from "./filmSteps.ts";
import { type CaptionsJob, placeCaptions } from "./placeCaptions.ts";
import { type ClipJob, placeClipResult } from "./placeClipResult.ts";

/** Puts in place what the server has made for a film. Gives the path at which it can be seen. */
export const placeFilmResult = (
	film: FilmSteps,
	job: AppJob,
): Promise<string | undefined> =>
	job.owner?.kind === "captions"
		? placeCaptions(film, job as CaptionsJob).catch((error) => {
				logError("Error applying captions", error);
				throw error;
			})
		: placeClipResult(film, job as ClipJob);
