import type { JobRoute } from "../../protocol/jobs.ts";
import { resultOf } from "../jobs/resultOf.ts";
import { type JobRequest, startJob } from "../jobs/startJob.ts";
import { callOffJob } from "../jobs/storedJobs.ts";
import { JobCancelledError } from "../ui/process/uiErrors.ts";
import type { Making } from "./useMaking.ts";

/**
 * Has the server make something for an open screen; gives its path, or nothing when the user
 * knows why not. Whoever leaves the screen gets the result all the same; who cancels does not.
 */
export async function makeByServer<Route extends JobRoute>(
	request: JobRequest<Route>,
	{ signal, onProgress, onSent }: Making,
): Promise<string | undefined> {
	const job = await startJob(request);
	if (!job) return undefined;
	const path = await resultOf(job, signal, onProgress, onSent);
	if (signal.reason instanceof JobCancelledError) await callOffJob(job.jobId);
	return path;
}
