import {
	type JobNews,
	type JobRoute,
	jobStatus,
} from "../../../protocol/jobs.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { writeLocalFile } from "../../platform/files/localFiles.ts";
import { handleProcessUiError } from "../../ui/process/processUi.ts";
import { UserMessageError } from "../../ui/process/uiErrors.ts";
import { ensureSignedIn, isSignedIn } from "../account/account.ts";
import { LoginRequiredError } from "../account/accountErrors.ts";
import { callCloudFunction } from "../callCloudFunction.ts";
import { watchDocument } from "../liveDocuments.ts";
import { CloudOfflineError } from "../storage/cloudStorage.ts";
import { type Arriving, fetchWhole } from "../storage/fetchWhole.ts";
import { uploadFile } from "./uploadFile.ts";

/** A job that ended without a result, with what the user reads of it. */
class ServerJobError extends UserMessageError {
	override name = "ServerJobError";
	constructor(readonly status = 404) {
		super(reasons[status]?.() ?? appStrings.somethingWentWrong);
	}
}

const reasons: Record<number, () => string> = {
	[jobStatus.shortOfCredits]: () => appStrings.limitReached,
	[jobStatus.tookTooLong]: () => appStrings.jobTookTooLong,
	[jobStatus.badInput]: () => appStrings.projectMediaUnreadable,
};

/**
 * Has the server work on a video; the answer names the job. The path is for this one
 * alone: who asks again with it goes on where the upload stopped, and gets the same job.
 */
export async function startServerJob(
	route: JobRoute,
	path: string,
	video: Blob,
	signal: AbortSignal,
	onProgress: (share: number) => void,
): Promise<string> {
	await uploadFile(path, video, signal, onProgress);
	const data = { route, path_in_video: path };
	return (await callCloudFunction("job_create", data)).job_id;
}

/**
 * Waits for a job and stores its result, however often the connection breaks. What
 * stops waiting leaves the job at work.
 */
export async function finishServerJob(
	id: string,
	resultPath: string,
	signal: AbortSignal,
	onProgress: (share: number) => void,
): Promise<void> {
	const store = async ({ body }: Arriving) => {
		await writeLocalFile(resultPath, body);
		return true;
	};
	for (;;) {
		const job = await endOf(id, signal, onProgress);
		if (!job && (await signInForJob())) continue;
		if (job?.status !== jobStatus.done) throw new ServerJobError(job?.status);
		const { download_url = "" } = job;
		try {
			if (await fetchWhole(download_url, signal, store)) return;
		} catch (error) {
			// The server keeps the result until there is a connection again.
			if (error instanceof CloudOfflineError) continue;
			throw error;
		}
		throw new ServerJobError(jobStatus.failed);
	}
}

/** A job that is not this guest's may be the account's that was signed in before. */
async function signInForJob(): Promise<boolean> {
	await ensureSignedIn();
	return !isSignedIn() && handleProcessUiError(new LoginRequiredError());
}

export async function cancelServerJob(id: string): Promise<void> {
	await callCloudFunction("job_cancel", { job_id: id });
}

function endOf(
	id: string,
	signal: AbortSignal,
	onProgress: (share: number) => void,
): Promise<JobNews | null> {
	return new Promise((done, fail) => {
		const stopWatching = watchDocument(`jobs/${id}`, (job) => {
			if (job && job.status < jobStatus.done) return onProgress(job.progress);
			stopWatching();
			signal.removeEventListener("abort", stop);
			done(job);
		});
		const stop = () => {
			stopWatching();
			fail(signal.reason);
		};
		signal.addEventListener("abort", stop, { once: true });
		if (signal.aborted) stop();
	});
}
