import {
	type JobNews,
	type JobRoute,
	jobLifeDays,
	jobStatus,
} from "../../../protocol/jobs.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { writeLocalFile } from "../../platform/files/localFiles.ts";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import { handleProcessUiError } from "../../ui/process/processUi.ts";
import { UserMessageError } from "../../ui/process/uiErrors.ts";
import {
	currentAccount,
	ensureSignedIn,
	isSignedIn,
} from "../account/account.ts";
import { LoginRequiredError } from "../account/accountErrors.ts";
import {
	CloudFunctionException,
	callCloudFunction,
} from "../callCloudFunction.ts";
import { watchDocument } from "../liveDocuments.ts";
import { CloudOfflineError } from "../storage/cloudStorage.ts";
import { type Arriving, fetchWhole } from "../storage/fetchWhole.ts";
import { isWithoutConnection, pause, uploadFile } from "./uploadFile.ts";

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

/** Has the server work on a video. Who asks again with the same id goes on where the upload stopped. */
export async function startServerJob(
	route: JobRoute,
	id: string,
	video: Blob,
	signal: AbortSignal,
	onProgress: (share: number) => void,
): Promise<void> {
	const path = `remote/${id}`;
	const send = async () => {
		await uploadFile(path, video, signal, onProgress);
		const order = { job_id: id, route, path_in_video: path };
		await callCloudFunction("job_create", order);
	};
	try {
		await send();
	} catch (error) {
		// A guest who signed in meanwhile: the file lies with the guest, and goes to the account now.
		const isElsewhere =
			error instanceof CloudFunctionException &&
			["incomplete", "not-found"].includes(error.code ?? "");
		if (!isElsewhere) throw error;
		await send();
	}
}

/**
 * Waits for a job and stores its result, however often the connection breaks and whoever
 * signs in meanwhile. What stops waiting leaves the job at work.
 */
export async function finishServerJob(
	id: string,
	sentAt: number,
	resultPath: string,
	signal: AbortSignal,
	onProgress: (share: number) => void,
): Promise<void> {
	const store = async ({ body }: Arriving) => {
		await writeLocalFile(resultPath, body);
		return true;
	};
	const keptUntil = sentAt + jobLifeDays * 24 * 3600_000;
	for (;;) {
		const { changes } = currentAccount;
		const job = await endOf(id, signal, onProgress);
		if (!job && Date.now() < keptUntil) {
			await anotherAccount(changes, signal);
			continue;
		}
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

/**
 * For a job of an account that was signed in here before: asks for it, and resolves once
 * there is another one than before these changes.
 */
async function anotherAccount(
	changes: number,
	signal: AbortSignal,
): Promise<void> {
	await ensureSignedIn().catch(handleProcessUiError);
	signal.throwIfAborted();
	if (currentAccount.changes !== changes) return;
	const changed = new Promise<void>((done) => {
		const stop = currentAccount.listen(end);
		signal.addEventListener("abort", end);
		function end() {
			stop();
			signal.removeEventListener("abort", end);
			done();
		}
	});
	// Whoever has chosen another account is told only.
	if (isSignedIn()) void showErrorToast(appStrings.sessionExpired);
	else void handleProcessUiError(new LoginRequiredError());
	await changed;
	signal.throwIfAborted();
}

/** Tries until there is a connection or the signal ends it: unwanted work costs credits, too. */
export async function cancelServerJob(
	id: string,
	signal: AbortSignal,
): Promise<void> {
	while (!signal.aborted) {
		try {
			await callCloudFunction("job_cancel", { job_id: id });
			return;
		} catch (error) {
			if (!isWithoutConnection(error)) throw error;
			await pause(3000, signal);
		}
	}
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
