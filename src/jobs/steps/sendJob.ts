/*
 * Takes a job from "sending" to "working" while inState holds its lock. What leaves the device is
 * settled first: a part, a sound or a filmed photo becomes a file of its own, anything else goes
 * as it is. The files are then uploaded one after another and named to the server in one order.
 * The state changes only once that call has succeeded, so a job stopped earlier is still "sending"
 * and takes the same path again.
 */
import type { CallData } from "../../../protocol/calls.ts";
import type { JobFileKind } from "../../../protocol/jobs/jobKind.ts";
import { jobKindOf, jobStatus } from "../../../protocol/jobs.ts";
import {
	currentAccount,
	ensureSignedIn,
} from "../../backend/account/account.ts";
import { LoginRequiredError } from "../../backend/account/accountErrors.ts";
import {
	CloudFunctionException,
	callCloudFunction,
} from "../../backend/callCloudFunction.ts";
import { uploadFile } from "../../backend/storage/uploadFile.ts";
import { OutgoingFile } from "../../media/outgoing/outgoingFile.ts";
import { startVersionMaker } from "../../native/versionMaker.ts";
import { localFileExists } from "../../platform/files/localFiles.ts";
import type { AppJob, JobInput } from "../appJob.ts";
import { JobError } from "../jobError.ts";
import { inState, moveJob } from "../storedJobs.ts";

type Report = (share: number) => void;

/** Brings a job's files to the server, from where that stopped, and orders the work. */
export const sendJob = (
	jobId: string,
	signal: AbortSignal,
	onProgress: Report,
): Promise<void> =>
	inState(jobId, "sending", signal, async (job) => {
		// Comes first, as requireOwner compares with the account that is signed in.
		await ensureSignedIn();
		requireOwner(job);
		const files: [name: string, file: File][] = [];
		const kinds: Record<string, JobFileKind> = jobKindOf(job.route).files;
		for (const [name, input] of Object.entries(job.files)) {
			const path = await cutOut(input, kinds[name], signal);
			files.push([name, await OutgoingFile.open(path)]);
		}
		const order = () => sendFiles(job, files, signal, onProgress);
		await order().catch((error) => {
			// A guest who signed in meanwhile: the files lie with the guest, and go to the account now.
			const isElsewhere =
				error instanceof CloudFunctionException &&
				["incomplete", "not-found"].includes(error.code ?? "");
			if (!isElsewhere) throw error;
			// Runs as a whole again, uploads included; a second failure goes to the caller.
			return order();
		});
		const account = currentAccount.value?.id;
		// Has no effect unless the job is still "sending": one called off during the upload stays
		// "unwanted".
		await moveJob(jobId, "sending", { state: "working", account });
	});

/** Nobody else pays for it, or has the files of whoever has left. */
function requireOwner({ account }: AppJob): void {
	// A job without an account passes for whoever is there; one of account "a" is refused to "b"
	// and to nobody signed in.
	if (account && account !== currentAccount.value?.id)
		throw new LoginRequiredError();
}

async function sendFiles(
	job: AppJob,
	files: readonly [name: string, file: File][],
	signal: AbortSignal,
	onProgress: Report,
): Promise<void> {
	const { jobId, orderId = jobId, cancelKey, price, route, options } = job;
	const size = files.reduce((sum, [, file]) => sum + file.size, 0);
	const order: Record<string, unknown> = {
		job_id: orderId,
		cancel_key: cancelKey,
		price,
		route,
		...options,
	};
	let sent = 0;
	for (const [name, file] of files) {
		// Asked again before each file, as the account can change while the one before uploads.
		requireOwner(job);
		const path = `remote/${orderId}/${name}`;
		// Files count by their size: with 30 and 70 bytes, half of the second gives (30 + 0.5 *
		// 70) / 100 = 0.65.
		await uploadFile(path, file, signal, (share) =>
			onProgress((sent + share * file.size) / size),
		);
		sent += file.size;
		order[`path_in_${name}`] = path;
	}
	requireOwner(job);
	await callCloudFunction("job_create", order as CallData<"job_create">).catch(
		(error) => {
			// It has been offered, and is no more.
			if (
				error instanceof CloudFunctionException &&
				error.code === "unavailable"
			)
				throw new JobError(jobStatus.unavailable);
			throw error;
		},
	);
}

/** The path of what leaves the device. */
async function cutOut(
	{ path, part, filmedSec }: JobInput,
	kind: JobFileKind | undefined,
	signal: AbortSignal,
): Promise<string> {
	const isSound = kind === "sound";
	if (!part && !filmedSec && !isSound) return path;
	// "a/clip.mov" becomes "a/clip_part.mp4", beside its source.
	const cut = path.replace(/\.\w+$/, "_part.mp4");
	// A cut from an earlier try is used again instead of being made twice.
	if (localFileExists(cut)) return cut;
	const maker = startVersionMaker();
	const end = () => maker.end();
	// The calls below don't get the signal, so an abort reaches the maker only through this.
	signal.addEventListener("abort", end);
	try {
		// Sound goes first and takes its part along; filmedSec goes before part, which is then not
		// used.
		if (isSound) await maker.calls.takeSound(path, cut, part);
		else if (filmedSec) await maker.calls.filmPhoto(path, cut, filmedSec);
		else if (part) await maker.calls.cutOut(path, cut, part);
		return cut;
	} finally {
		// The same signal serves the uploads that follow, so no listener may stay on it.
		signal.removeEventListener("abort", end);
		end();
	}
}
