import {
	localFileExists,
	openLocalFile,
	updateLocalFile,
} from "../../../platform/files/localFiles.ts";
import type { Feature } from "../../../project/feature.ts";

/** What is being worked out for a clip, as the project remembers it. */
export interface PendingJob {
	/** The clip, and the pieces that were cut off it since. */
	clipIds: readonly string[];
	tool: Feature;
	/** What the tool needs to begin again; absent where only the user can do that. */
	again?: { strength?: number };
	/** The file that is on its way to the server, and the job that it is for. */
	upload?: { from: string; job: string };
	/** Names the server's work, once it has the video. */
	serverJob?: string;
	/** When the server took it. */
	sentAt?: number;
}

/** Lies in the project, and so goes with it. */
const listOf = (projectFolder: string) =>
	`${projectFolder}pending_clip_jobs.json`;

const isSame = (one: PendingJob, other: PendingJob) =>
	one.clipIds[0] === other.clipIds[0] && one.tool === other.tool;

/** What was under way when the project was closed, by whatever. */
export async function pendingJobs(
	projectFolder: string,
): Promise<PendingJob[]> {
	const path = listOf(projectFolder);
	if (!localFileExists(path)) return [];
	return JSON.parse(await (await openLocalFile(path)).text());
}

/** Puts a job on the list, in place of an earlier one for the same. */
export function notePendingJob(
	projectFolder: string,
	job: PendingJob,
): Promise<void> {
	return change(projectFolder, (jobs) => [
		...jobs.filter((other) => !isSame(other, job)),
		job,
	]);
}

/** Leaves one that was begun since for the same, with an upload of its own. */
export function forgetPendingJob(
	projectFolder: string,
	job: PendingJob,
): Promise<void> {
	return change(projectFolder, (jobs) =>
		jobs.filter(
			(other) => !isSame(other, job) || other.upload?.job !== job.upload?.job,
		),
	);
}

function change(
	projectFolder: string,
	to: (jobs: PendingJob[]) => PendingJob[],
): Promise<void> {
	return updateLocalFile(listOf(projectFolder), async (file) =>
		JSON.stringify(to(file ? JSON.parse(await file.text()) : [])),
	);
}
