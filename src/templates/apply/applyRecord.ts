import {
	localFileExists,
	openLocalFile,
	updateLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { changeProjectConfig } from "../../project/folders/projectFolders.ts";
import {
	maps,
	optional,
	required,
	type StoredMap,
	withoutAbsent,
} from "../../project/storedFields.ts";
import {
	slotFillFromJson,
	slotFillToJson,
	type TemplateSlotFill,
} from "../snapshot/slotFill.ts";

const statuses = ["processing", "ready", "failed"] as const;

/** Whether the server still works on something of it. */
export type TemplateApplyStatus = (typeof statuses)[number];

/** A text of a template, and what the user made of it. */
interface TemplateTextSlot {
	slotOverlayId: string;
	lottieAssetPath: string;
	defaultText: string;
	userText?: string;
	isVisible: boolean;
}

/** A sound of a template, and the one that the user chose instead. */
interface TemplateAudioSlot {
	clipId: string;
	defaultAssetUrl: string;
	defaultName: string;
	userAssetUrl?: string;
	userName?: string;
}

/**
 * A template that was filled: lies beside the film that came of it, so that its places can be
 * changed again whenever somebody comes back.
 */
export interface TemplateApplyRecord {
	/** When it was begun, in milliseconds; its project has that name, too. */
	applyId: string;
	templateId: string;
	templateName: string;
	/** As it was then. */
	templateSnapshot: StoredMap;
	thumbnailR2Url?: string;
	authorUserId?: string;
	slots: readonly TemplateSlotFill[];
	textSlots: readonly TemplateTextSlot[];
	audioSlots: readonly TemplateAudioSlot[];
	/** The server's work for places, by their clips. */
	aiJobs: Readonly<Record<string, string>>;
	status: TemplateApplyStatus;
	/** The user has seen that it is ready. */
	notified: boolean;
}

export const applyFolder = (applyId: string) => `projects/${applyId}/`;

export const recordPath = (projectFolder: string) =>
	`${projectFolder}template_apply.json`;

/** Stores a new record. */
export function saveTemplateApplyRecord(
	record: TemplateApplyRecord,
): Promise<void> {
	return writeLocalFile(
		recordPath(applyFolder(record.applyId)),
		JSON.stringify(templateApplyStateToJson(record)),
	);
}

/** Changes just what `change` names, whoever else writes at the same time. */
export async function changeTemplateApplyRecord(
	applyId: string,
	change: (record: TemplateApplyRecord) => Partial<TemplateApplyRecord>,
): Promise<TemplateApplyRecord> {
	let changed: TemplateApplyRecord | undefined;
	await updateLocalFile(recordPath(applyFolder(applyId)), async (file) => {
		if (!file) throw new Error(`No template was filled in ${applyId}`);
		const record = templateApplyRecordFromJson(JSON.parse(await file.text()));
		changed = { ...record, ...change(record) };
		return JSON.stringify(templateApplyStateToJson(changed));
	});
	const record = changed as unknown as TemplateApplyRecord;
	// Whether it still is a template is not for the record to say.
	const { status } = record;
	await changeProjectConfig(applyFolder(applyId), { status });
	return record;
}

/** What the config of a new project tells lists of it. */
export const listedFacts = (record: TemplateApplyRecord) => ({
	feature: "videoEdit",
	templateApply: true,
	templateId: record.templateId,
	templateName: record.templateName,
	applyId: record.applyId,
	status: record.status,
});

/** Nothing where no template was filled, or where that can't be read any more. */
export async function loadTemplateApplyRecord(
	projectFolder: string,
): Promise<TemplateApplyRecord | undefined> {
	const path = recordPath(projectFolder);
	if (!localFileExists(path)) return undefined;
	try {
		const text = await (await openLocalFile(path)).text();
		return templateApplyRecordFromJson(JSON.parse(text));
	} catch (error) {
		logWarning(
			`TemplateApplyStore: failed to load project record at ${projectFolder}`,
			error,
		);
		return undefined;
	}
}

function templateApplyStateToJson(record: TemplateApplyRecord): StoredMap {
	return withoutAbsent({
		applyId: record.applyId,
		projectBasePath: applyFolder(record.applyId),
		templateId: record.templateId,
		templateName: record.templateName,
		templateSnapshot: record.templateSnapshot,
		thumbnailR2Url: record.thumbnailR2Url,
		authorUserId: record.authorUserId,
		slots: record.slots.map(slotFillToJson),
		textSlots: record.textSlots.map(withoutAbsent),
		audioSlots: record.audioSlots.map(withoutAbsent),
		aiJobs: record.aiJobs,
		status: record.status,
		notified: record.notified,
		createdAtMs: Number(record.applyId) || 0,
	});
}

function templateApplyRecordFromJson(map: StoredMap): TemplateApplyRecord {
	const status = optional(map, "status", "text") ?? "processing";
	const known = statuses.find((each) => each === status);
	if (!known) throw new TypeError(`"${status}" is no status`);
	const aiJobs = optional(map, "aiJobs", "map") ?? {};
	return {
		applyId: required(map, "applyId", "text"),
		templateId: required(map, "templateId", "text"),
		templateName: optional(map, "templateName", "text") ?? "",
		templateSnapshot: required(map, "templateSnapshot", "map"),
		thumbnailR2Url: optional(map, "thumbnailR2Url", "text"),
		authorUserId: optional(map, "authorUserId", "text"),
		slots: maps(map, "slots").map(slotFillFromJson),
		textSlots: maps(map, "textSlots").map((slot) => ({
			slotOverlayId: required(slot, "slotOverlayId", "text"),
			lottieAssetPath: required(slot, "lottieAssetPath", "text"),
			defaultText: optional(slot, "defaultText", "text") ?? "",
			userText: optional(slot, "userText", "text"),
			isVisible: optional(slot, "isVisible", "flag") ?? true,
		})),
		audioSlots: maps(map, "audioSlots").map((slot) => ({
			clipId: required(slot, "clipId", "text"),
			defaultAssetUrl: optional(slot, "defaultAssetUrl", "text") ?? "",
			defaultName: optional(slot, "defaultName", "text") ?? "",
			userAssetUrl: optional(slot, "userAssetUrl", "text"),
			userName: optional(slot, "userName", "text"),
		})),
		aiJobs: Object.fromEntries(
			Object.keys(aiJobs).map((slot) => [slot, required(aiJobs, slot, "text")]),
		),
		status: known,
		notified: optional(map, "notified", "flag") ?? false,
	};
}
