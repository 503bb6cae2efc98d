import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import {
	updateLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { readStored } from "../../platform/files/readStored.ts";
import { changeProjectConfig } from "../../project/folders/projectFolders.ts";
import {
	asMap,
	eachReadable,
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

/** Something in a template was not made anew: by the server's job, its order, or the drawing here. */
export const logTemplateFailure = (reason: "job" | "order" | "style"): void =>
	logAnalyticsEvent("aivid_tmpl_fail", { reason });

/** Changes just what `change` names, whoever else writes at the same time. */
export async function changeTemplateApplyRecord(
	applyId: string,
	change: (record: TemplateApplyRecord) => Partial<TemplateApplyRecord>,
): Promise<TemplateApplyRecord> {
	let before: TemplateApplyStatus | undefined;
	let changed: TemplateApplyRecord | undefined;
	await updateLocalFile(recordPath(applyFolder(applyId)), async (file) => {
		if (!file) throw new Error(`No template was filled in ${applyId}`);
		const stored = JSON.parse(await file.text());
		const record = templateApplyRecordFromJson(applyId, stored);
		before = record.status;
		changed = { ...record, ...change(record) };
		return JSON.stringify(templateApplyStateToJson(changed));
	});
	const record = changed as unknown as TemplateApplyRecord;
	// Whether it still is a template is not for the record to say.
	const { status } = record;
	if (status === "failed" && before !== status) logTemplateFailure("job");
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
	const applyId = projectFolder.split("/")[1] as string;
	return readStored(recordPath(projectFolder), (stored) =>
		templateApplyRecordFromJson(applyId, stored),
	);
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

/**
 * A damaged entry costs itself: the film tells what it was (see `placesOf`). Only without its
 * template it is no record any more.
 */
function templateApplyRecordFromJson(
	applyId: string,
	stored: unknown,
): TemplateApplyRecord {
	const map = asMap(stored);
	const text = (key: string) =>
		typeof map[key] === "string" ? map[key] : undefined;
	const list = (key: string) => (Array.isArray(map[key]) ? map[key] : []);
	const jobs = Object.entries(Object(map.aiJobs)).filter(
		(job): job is [string, string] => typeof job[1] === "string",
	);
	return {
		applyId,
		templateId: required(map, "templateId", "text"),
		templateName: text("templateName") ?? "",
		templateSnapshot: required(map, "templateSnapshot", "map"),
		thumbnailR2Url: text("thumbnailR2Url"),
		authorUserId: text("authorUserId"),
		slots: eachReadable(list("slots"), slotFillFromJson),
		textSlots: eachReadable(list("textSlots"), (slot) => ({
			slotOverlayId: required(slot, "slotOverlayId", "text"),
			lottieAssetPath: required(slot, "lottieAssetPath", "text"),
			defaultText: optional(slot, "defaultText", "text") ?? "",
			userText: optional(slot, "userText", "text"),
			isVisible: optional(slot, "isVisible", "flag") ?? true,
		})),
		audioSlots: eachReadable(list("audioSlots"), (slot) => ({
			clipId: required(slot, "clipId", "text"),
			defaultAssetUrl: optional(slot, "defaultAssetUrl", "text") ?? "",
			defaultName: optional(slot, "defaultName", "text") ?? "",
			userAssetUrl: optional(slot, "userAssetUrl", "text"),
			userName: optional(slot, "userName", "text"),
		})),
		aiJobs: Object.fromEntries(jobs),
		status: statuses.find((each) => each === map.status) ?? "processing",
		notified: map.notified === true,
	};
}
