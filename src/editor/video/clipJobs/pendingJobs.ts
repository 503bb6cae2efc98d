import type { Around } from "../../../jobs/appJob.ts";
import { updateLocalFile } from "../../../platform/files/localFiles.ts";
import { readStored, storedIn } from "../../../platform/files/readStored.ts";
import { type Feature, features } from "../../../project/feature.ts";
import {
	eachReadable,
	optional,
	required,
} from "../../../project/storedFields.ts";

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
	return (await readStored(listOf(projectFolder), pendingJobsOf)) ?? [];
}

const pendingJobsOf = (stored: unknown): PendingJob[] =>
	eachReadable(Array.isArray(stored) ? stored : [], (job) => {
		const clipIds = required(job, "clipIds", "list").map(String);
		const tool = features.find((feature) => feature === job.tool);
		if (!tool) throw new TypeError("Nobody knows what was worked on");
		// The work itself fails by what is wrong in there, and tells it.
		const again = optional(job, "again", "map") as PendingJob["again"];
		return { clipIds, tool, again };
	});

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
	return updateLocalFile(listOf(projectFolder), async (file) => {
		const jobs = file && storedIn(await file.text(), pendingJobsOf);
		return JSON.stringify(to(jobs ?? []));
	});
}
