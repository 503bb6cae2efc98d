import { callCloudFunction } from "../../backend/callCloudFunction.ts";
import { isWithoutConnection } from "../../backend/storage/uploadFile.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { inState, removeJob } from "../storedJobs.ts";

/** Tells the server that nobody wants a job any more: unwanted work costs credits, too. */
export const callOff = (jobId: string, signal: AbortSignal): Promise<void> =>
	inState(jobId, "unwanted", signal, async () => {
		await callCloudFunction("job_cancel", { job_id: jobId }).catch((error) => {
			if (isWithoutConnection(error)) throw error;
			logWarning(`Job ${jobId} can't be cancelled`, error);
		});
		await removeJob(jobId);
	});
