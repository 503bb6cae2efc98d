import {
	type JobNews,
	jobStatus,
	resultKeptDays,
} from "../../../protocol/jobs.ts";
import { currentAccount, renewSignIn } from "../../backend/account/account.ts";
import { LoginRequiredError } from "../../backend/account/accountErrors.ts";
import { callCloudFunction } from "../../backend/callCloudFunction.ts";
import { watchDocument } from "../../backend/liveDocuments.ts";
import { fetchWhole } from "../../backend/storage/fetchWhole.ts";
import { isWithoutConnection } from "../../backend/storage/uploadFile.ts";
import {
	copyLocalFile,
	deleteLocalFile,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { JobError } from "../jobError.ts";
import { inState, moveJob, storedJob } from "../storedJobs.ts";

const dayMs = 24 * 3600_000;

/** Waits for the server, however often the connection breaks, and stores the result. */
export async function fetchResult(
	jobId: string,
	signal: AbortSignal,
	onNews: (news: JobNews) => void,
): Promise<void> {
	// What has waited for its turn, or for a phone that slept, may have an address that is too old.
	for (const mayBeOld of [true, false]) {
		const { changes } = currentAccount;
		const news = await endOf(jobId, signal, onNews);
		if (!news) return requireAccount(jobId, changes);
		if (news.status !== jobStatus.done) throw new JobError(news.status);
		await inState(jobId, "working", signal, ({ outputPath }) =>
			storeResult(jobId, outputPath, news.download_url ?? "", signal),
		);
		if (storedJob(jobId)?.state !== "working") break;
		if (!mayBeOld) throw new JobError(jobStatus.failed);
	}
	const { state, orderId = jobId } = storedJob(jobId) ?? {};
	// Without that it is kept for longer, and takes room of the account's.
	if (state === "stored")
		callCloudFunction("job_received", { job_id: orderId }).catch((error) =>
			logWarning(`The server keeps the result of ${jobId}`, error),
		);
}

/** Leaves the job as it is where the address leads to nothing. */
async function storeResult(
	jobId: string,
	outputPath: string,
	address: string,
	signal: AbortSignal,
): Promise<void> {
	try {
		const isThere = await fetchWhole(address, signal, async ({ body }) => {
			await writeLocalFile(outputPath, body);
			return true;
		});
		if (isThere)
			await moveJob(jobId, "working", {
				state: "stored",
				outputPath: await namedByContent(outputPath),
			});
		else await callCloudFunction("files_check", {});
	} catch (error) {
		// Browsers keep the reason to themselves. The server finds it, and tells its operator.
		if (isWithoutConnection(error)) await callCloudFunction("files_check", {});
		throw error;
	}
}

/** Photos in which nothing is see-through come as JPEGs: whoever gets the file goes by its name. */
async function namedByContent(path: string): Promise<string> {
	if (!path.endsWith(".png")) return path;
	const start = (await openLocalFile(path)).slice(0, 1);
	if ((await start.bytes())[0] !== 0xff) return path;
	const named = path.replace(/png$/, "jpg");
	await copyLocalFile(path, named);
	await deleteLocalFile(path);
	return named;
}

function endOf(
	jobId: string,
	signal: AbortSignal,
	onNews: (news: JobNews) => void,
): Promise<JobNews | null> {
	const orderId = storedJob(jobId)?.orderId ?? jobId;
	return new Promise((done, fail) => {
		const stopWatching = watchDocument(`jobs/${orderId}`, (job) => {
			if (job && job.status < jobStatus.done) return onNews(job);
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

/** The server tells nothing of other accounts' jobs, nor of those that are long over. */
async function requireAccount(jobId: string, changes: number): Promise<void> {
	// Another tab, or another device, may have changed who is signed in.
	await renewSignIn();
	const job = storedJob(jobId);
	if (!job || currentAccount.changes !== changes) return;
	if (Date.now() > job.startedAt + resultKeptDays * dayMs)
		throw new JobError(jobStatus.forgotten);
	if (job.account === currentAccount.value?.id)
		throw new JobError(jobStatus.failed);
	throw new LoginRequiredError();
}
