import type { AppJob } from "../../../../jobs/appJob.ts";
import { logError } from "../../../../platform/log/appLog.ts";
import type { FilmSteps } from "../filmSteps.ts";
import { type CaptionsJob, placeCaptions } from "./placeCaptions.ts";
import { type ClipJob, placeClipResult } from "./placeClipResult.ts";
import { isAroundClip, noteSurroundings } from "./surroundClip.ts";

/** Puts in place what the server has made for a film. Gives the path at which it can be seen. */
export async function placeFilmResult(
	film: FilmSteps,
	job: AppJob,
): Promise<string | undefined> {
	if (job.owner?.kind === "captions")
		return placeCaptions(film, job as CaptionsJob).catch((error) => {
			logError("Error applying captions", error);
			throw error;
		});
	if (!isAroundClip(job)) return placeClipResult(film, job as ClipJob);
	// The clip gets it when the film is opened.
	const { again } = await noteSurroundings(film, job);
	return again?.around?.path;
}
