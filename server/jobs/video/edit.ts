import { filmAnew } from "../service/filmAnew.ts";
import type { Work } from "../work.ts";
import { withSoundOf } from "./withSoundOf.ts";

/** Has a model film it as the user wishes, with the same sound. */
export const workByService: Work<"/video/edit"> = async (job) =>
	withSoundOf(job, await filmAnew(job, job.options.prompt));
