import type { JobRoute } from "../../../../protocol/jobs.ts";
import {
	localFileExists,
	openLocalFile,
	updateLocalFile,
} from "../../../platform/files/localFiles.ts";

/** Something that the server works out for a clip. */
export interface ClipJob {
	clipId: string;
	/** The media that it began with: another one in its place needs no result any more. */
	version: number;
	route: JobRoute;
	/** Absent until the server has the video. */
	jobId?: string;
}

/** Lies in the project, and so goes with it. */
const listOf = (projectFolder: string) =>
	`${projectFolder}pending_clip_jobs.json`;

const isSame = (one: ClipJob, other: ClipJob) =>
	one.clipId === other.clipId && one.route === other.route;

/** What was under way when the project was closed, by whatever. */
export async function pendingClipJobs(
	projectFolder: string,
): Promise<ClipJob[]> {
	const path = listOf(projectFolder);
	if (!localFileExists(path)) return [];
	return JSON.parse(await (await openLocalFile(path)).text());
}

/** Puts a job on the list, in place of an earlier one for the same. */
export function noteClipJob(
	projectFolder: string,
	job: ClipJob,
): Promise<void> {
	return change(projectFolder, (jobs) => [
		...jobs.filter((other) => !isSame(other, job)),
		job,
	]);
}

export function forgetClipJob(
	projectFolder: string,
	job: ClipJob,
): Promise<void> {
	return change(projectFolder, (jobs) =>
		jobs.filter((other) => !isSame(other, job)),
	);
}

function change(
	projectFolder: string,
	to: (jobs: ClipJob[]) => ClipJob[],
): Promise<void> {
	return updateLocalFile(listOf(projectFolder), async (file) =>
		JSON.stringify(to(file ? JSON.parse(await file.text()) : [])),
	);
}
