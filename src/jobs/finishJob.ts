import type { AppJob } from "./appJob.ts";
import { noteEnd } from "./jobEnds.ts";
import { removeJob } from "./storedJobs.ts";

/** A job's result is in place; it can be seen at this path, if at any. */
export async function finishJob(
	{ jobId, featureName }: AppJob,
	path: string | undefined,
): Promise<void> {
	await removeJob(jobId);
	noteEnd({ jobId, featureName, path });
}
