import type { JobOptions, JobRoute } from "../../../protocol/jobs.ts";
import type { Photo } from "../openPhoto.ts";
import type { Work } from "../work.ts";
import { editPicture } from "./editPicture.ts";

/** What every picture must keep, whatever is asked for. */
const keepings =
	"Keep everything else exactly as it is: the people and who they are, the framing, the perspective, the light and the grain of the photo. Add no text, frame or logo.";

/** The work of a tool that has the service change one thing in a photo, or within a mask. */
export const changeOnly =
	<Route extends JobRoute>(
		wish: (options: JobOptions<Route>) => string,
	): Work<Route> =>
	(job) => {
		const { image, mask } = job.files as { image: Photo; mask?: Photo };
		const prompt = `${wish(job.options)} ${keepings}`;
		return editPicture({ ...job, image, mask, prompt });
	};

/** Words of people, or of a catalog, as a part of a sentence. */
export const quoted = (words: string) => `“${words.replace(/[“”"]/g, "'")}”`;
