import { LoginRequiredError } from "../../backend/account/accountErrors.ts";
import { callCloudFunction } from "../../backend/callCloudFunction.ts";
import { isWithoutConnection } from "../../backend/storage/uploadFile.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { inState, removeJob } from "../storedJobs.ts";

/** Tells the server that nobody wants a job any more: unwanted work costs credits, too. */
export const callOff = (jobId: string, signal: AbortSignal): Promise<void> =>
	inState(jobId, "unwanted", signal, async ({ orderId, cancelKey }) => {
		const data = { job_id: orderId ?? jobId, cancel_key: cancelKey };
		const tell = () => callCloudFunction("job_cancel", data);
		await tell()
			.catch((error) => {
				// Nobody is signed in any more: with the key, a guest can do it, too.
				if (error instanceof LoginRequiredError) return tell();
				throw error;
			})
			.catch((error) => {
				if (isWithoutConnection(error)) throw error;
				logWarning(`Job ${jobId} can't be cancelled`, error);
			});
		await removeJob(jobId);
	});
