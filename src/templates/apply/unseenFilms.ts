import { storedJobs } from "../../jobs/storedJobs.ts";
import { localFileExists } from "../../platform/files/localFiles.ts";
import { listLocalFolders } from "../../platform/files/localFolders.ts";
import { readProjectConfig } from "../../project/folders/projectFolders.ts";
import {
	applyFolder,
	changeTemplateApplyRecord,
	loadTemplateApplyRecord,
	recordPath,
	type TemplateApplyRecord,
} from "./applyRecord.ts";

/** Whether the server still works on something for the project. */
export const isFilledByServer = (projectFolder: string): boolean =>
	storedJobs.value.some(
		({ owner, state }) =>
			owner?.projectFolder === projectFolder &&
			state !== "failed" &&
			state !== "unwanted",
	);

/** The record of a filled template that its user has still to see as a whole. */
export async function readUnseen(
	projectFolder: string,
): Promise<TemplateApplyRecord | undefined> {
	if (!localFileExists(recordPath(projectFolder))) return undefined;
	const config = await readProjectConfig(projectFolder);
	if (!config?.templateApply) return undefined;
	const record = await loadTemplateApplyRecord(projectFolder);
	return record?.notified === false ? record : undefined;
}

/** The projects of templates whose film nobody has seen yet, the newest first. */
export async function listUnseen(): Promise<string[]> {
	const found: string[] = [];
	for (const folder of listLocalFolders("projects/").reverse())
		if (await readUnseen(folder)) found.push(folder);
	return found;
}

/** Its user knows that it is ready. */
export async function noteToldOf(projectFolder: string): Promise<void> {
	const record = await readUnseen(projectFolder);
	if (!record || isFilledByServer(applyFolder(record.applyId))) return;
	await changeTemplateApplyRecord(record.applyId, () => ({
		status: "ready",
		notified: true,
	}));
}
