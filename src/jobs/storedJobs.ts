import {
	deleteLocalFile,
	listLocalFiles,
	localFileInfo,
} from "../platform/files/localFiles.ts";
import { deleteLocalFolder } from "../platform/files/localFolders.ts";
import { ValueNotifier } from "../platform/notifier.ts";
import { runtimeStore } from "../platform/preferences/stores.ts";
import type { AppJob, JobState } from "./appJob.ts";

const key = "pendingBackgroundJobs";

/** All jobs that the device remembers, oldest first; the same in every tab. */
export const storedJobs = new ValueNotifier<readonly AppJob[]>([]);

type Entries = Record<string, AppJob>;

runtimeStore.followMap(key, (entries) => {
	storedJobs.value = Object.values(entries as Entries).sort(
		(a, b) => a.startedAt - b.startedAt,
	);
});

export const storedJob = (jobId: string): AppJob | undefined =>
	storedJobs.value.find((job) => job.jobId === jobId);

/** Holds the files of a job that are nobody else's. */
export const jobFolder = (jobId: string) => `jobs/${jobId}/`;

export const addJob = (job: AppJob): Promise<void> =>
	runtimeStore.setMapEntry(key, job.jobId, job);

/**
 * Changes a job as it is stored now, whatever other tabs have made of it. Gives what is
 * stored then: nothing for a job that is gone.
 */
export async function changeJob(
	jobId: string,
	change: (job: AppJob) => AppJob,
): Promise<AppJob | undefined> {
	let changed: AppJob | undefined;
	await runtimeStore.updateMapPreference(key, (entries) => {
		const job = (entries as Entries)[jobId];
		changed = job && change(job);
		return changed ? { ...entries, [jobId]: changed } : entries;
	});
	return changed;
}

/** Goes from one state to the next, unless the job has another one by now. */
export async function moveJob(
	jobId: string,
	from: JobState,
	to: Partial<AppJob> & { state: JobState },
): Promise<void> {
	await changeJob(jobId, (job) =>
		job.state === from ? { ...job, ...to } : job,
	);
}

/** The same with an answer of the user's: they may have given another one in another tab. */
export async function answerJob(
	{ jobId, state, orderId }: AppJob,
	to: Partial<AppJob> & { state: JobState },
): Promise<void> {
	await changeJob(jobId, (job) =>
		job.state === state && job.orderId === orderId ? { ...job, ...to } : job,
	);
}

/** Nobody wants the job any more; the server hears of it as soon as there is a connection. */
export async function callOffJob(jobId: string): Promise<void> {
	await changeJob(jobId, (job) => ({ ...job, state: "unwanted" }));
}

/**
 * Does what a job's state asks for: in one tab at a time, and not when another tab has done
 * it already.
 */
export async function inState(
	jobId: string,
	state: JobState,
	signal: AbortSignal,
	work: (job: AppJob) => Promise<unknown>,
): Promise<void> {
	const lock = `klipora-job ${jobId}`;
	await navigator.locks.request(lock, { signal }, async () => {
		const job = await changeJob(jobId, (job) => job);
		if (job?.state === state) await work(job);
	});
}

/** Forgets a job with all its files. */
export async function removeJob(jobId: string): Promise<void> {
	await runtimeStore.setMapEntry(key, jobId, undefined);
	await deleteLocalFolder(jobFolder(jobId));
}

const dayMs = 24 * 3600_000;

/** Deletes what is left of jobs whose page was closed while it began or forgot them. */
export async function deleteLostFiles(): Promise<void> {
	for (const path of listLocalFiles("jobs/")) {
		const [, jobId = ""] = path.split("/");
		const age = Date.now() - (localFileInfo(path)?.modified ?? 0);
		if (!storedJob(jobId) && age > dayMs) await deleteLocalFile(path);
	}
}
