import type { Around } from "../../../jobs/appJob.ts";
import {
	localFileExists,
	openLocalFile,
	updateLocalFile,
} from "../../../platform/files/localFiles.ts";
import type { Feature } from "../../../project/feature.ts";

/** How a clip is drawn, as its tool keeps it. */
export interface ClipStyle {
	/** Of its shader. */
	path: string;
	/** What it does, in English. */
	prompt: string;
}

/** What this device works out for a clip, as the project remembers it. */
export interface PendingJob {
	/** The clip, and the pieces that were cut off it since. */
	clipIds: readonly string[];
	tool: Feature;
	/** What the tool needs to begin again; absent where only the user can do that. */
	again?: {
		strength?: number;
		style?: ClipStyle;
		/** What was painted around it lies at the path. */
		around?: Around & { path: string };
	};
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

export function forgetPendingJob(
	projectFolder: string,
	job: PendingJob,
): Promise<void> {
	return change(projectFolder, (jobs) =>
		jobs.filter((other) => !isSame(other, job)),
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
