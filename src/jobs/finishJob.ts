import type { AppJob } from "./appJob.ts";
import { noteEnd } from "./jobEnds.ts";
import { removeJob } from "./storedJobs.ts";

/** A job's result can be seen at this path; without one there is nothing to tell. */
export async function finishJob(
	{ jobId, featureName }: AppJob,
	path: string | undefined,
): Promise<void> {
	await removeJob(jobId);
	if (path) noteEnd({ jobId, featureName, path });
}
