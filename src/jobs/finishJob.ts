import type { AppJob } from "./appJob.ts";
import { noteEnd } from "./jobEnds.ts";
import { removeJob } from "./storedJobs.ts";

/** A job's result can be seen at this path; without one there is nothing to tell. */
export async function finishJob(
	{ jobId, orderId, featureName, owner }: AppJob,
	path: string | undefined,
): Promise<void> {
	// Whoever closes the app in between hears of it all the same.
	const isAlone = owner && !path?.startsWith(owner.projectFolder);
	if (path) await noteEnd({ jobId, orderId, featureName, path, isAlone });
	await removeJob(jobId);
}
