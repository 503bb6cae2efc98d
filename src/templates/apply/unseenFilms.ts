import { jobEnds } from "../../jobs/jobEnds.ts";
import { storedJobs } from "../../jobs/storedJobs.ts";
import { localFileExists } from "../../platform/files/localFiles.ts";
import { listLocalFolders } from "../../platform/files/localFolders.ts";
import { readProjectConfig } from "../../project/folders/projectFolders.ts";
import { toBeDrawn } from "./aiPlaces.ts";
import {
	applyFolder,
	changeTemplateApplyRecord,
	loadTemplateApplyRecord,
	recordPath,
	type TemplateApplyRecord,
	type TemplateApplyStatus,
} from "./applyRecord.ts";

const jobsFor = (projectFolder: string) =>
	storedJobs.value.filter(
		({ owner, state }) =>
			owner?.projectFolder === projectFolder && state !== "unwanted",
	);

/** How far the server is with what was asked for the project. */
export function statusOf(projectFolder: string): TemplateApplyStatus {
	const states = jobsFor(projectFolder).map(({ state }) => state);
	if (states.some((state) => state !== "failed")) return "processing";
	return states.length ? "failed" : "ready";
}

/** Why something could not be done for the project, until its user has dismissed that. */
export const failureOf = (projectFolder: string): string | undefined =>
	jobsFor(projectFolder).find(({ failure }) => failure)?.failure;

/** What was asked for it has ended without a result, and the user knows: they have ended it. */
function isGivenUp({ applyId, aiJobs }: TemplateApplyRecord): boolean {
	const folder = applyFolder(applyId);
	const isOrdered = Object.values(aiJobs).some((id) => id && id !== toBeDrawn);
	const hasResult = jobEnds.value.some(({ path }) => path.startsWith(folder));
	return isOrdered && statusOf(folder) === "ready" && !hasResult;
}

/** The record of a filled template that its user has still to see as a whole. */
export async function readUnseen(
	projectFolder: string,
): Promise<TemplateApplyRecord | undefined> {
	if (!localFileExists(recordPath(projectFolder))) return undefined;
	const config = await readProjectConfig(projectFolder);
	if (!config?.templateApply) return undefined;
	const record = await loadTemplateApplyRecord(projectFolder);
	if (!record || record.notified || isGivenUp(record)) return undefined;
	return record;
}

/** The projects of templates whose film nobody has seen yet, the newest first. */
export async function listUnseen(): Promise<string[]> {
	const found: string[] = [];
	for (const folder of listLocalFolders("projects/").reverse())
		if (await readUnseen(folder)) found.push(folder);
	return found;
}

/** Its user knows that it is ready, or why it is not. */
export async function noteToldOf(projectFolder: string): Promise<void> {
	const record = await readUnseen(projectFolder);
	const status = statusOf(projectFolder);
	if (!record || status === "processing") return;
	await changeTemplateApplyRecord(record.applyId, () => ({
		status,
		notified: true,
	}));
}
