import {
	readTemplateProject,
	type TemplateProject,
} from "../../../protocol/templates/templateProject.ts";
import type { PickedMedia } from "../../editor/video/media/clipMedia.ts";
import type { EditorSession } from "../../editor/video/session/editorSession.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { OrderedTaskQueue } from "../../platform/orderedTaskQueue.ts";
import { changeProjectConfig } from "../../project/folders/projectFolders.ts";
import { filmIdsOf } from "../snapshot/instantiateTemplate.ts";
import type { PickedVideoAsset } from "../snapshot/slotFill.ts";
import {
	applyFolder,
	changeTemplateApplyRecord,
	loadTemplateApplyRecord,
	type TemplateApplyRecord,
	type TemplateAudioSlot,
	type TemplateTextSlot,
} from "./applyRecord.ts";
import { filledFilm, storePick } from "./filledFilm.ts";

/** What can be changed of a video in its place. */
type ShownPart = Partial<
	Pick<PickedVideoAsset, "trimStartSec" | "volume" | "cropRect">
>;

/**
 * A filled template that is open: its places can be filled anew. The film that plays is the
 * session's, an ordinary project; what was chosen lies in the record beside it.
 */
export class TemplateApply {
	readonly record: ValueNotifier<TemplateApplyRecord>;
	readonly template: TemplateProject;
	/** One change after the other: each makes the film anew. */
	readonly #changes = new OrderedTaskQueue();
	/** The latest media that were put into places since it was opened. */
	readonly #brought = new Map<string, number>();

	private constructor(
		readonly session: EditorSession,
		record: TemplateApplyRecord,
	) {
		this.record = new ValueNotifier(record);
		// What lies on the device may have come from anywhere, too.
		this.template = readTemplateProject(
			record.templateSnapshot,
			record.templateId,
		);
	}

	/** Fails where no template was filled. */
	static async open(session: EditorSession): Promise<TemplateApply> {
		const record = await loadTemplateApplyRecord(session.projectFolder);
		if (!record)
			throw new Error(`Template open: no record at ${session.projectFolder}`);
		return new TemplateApply(session, record);
	}

	/** Puts something else into a place. */
	fill(slotClipId: string, picked: PickedMedia): Promise<void> {
		return this.#change(async ({ slots }) => {
			const slot = slots.find((slot) => slot.slotClipId === slotClipId);
			if (!slot) return {};
			const { session, template } = this;
			const clipId = filmIdsOf(template).clips.get(slotClipId) as string;
			const version = session.takeVersion(clipId);
			const pickedAsset = await storePick(
				session.projectFolder,
				template,
				slot,
				picked,
				version,
				session.engine,
			);
			this.#brought.set(clipId, version);
			return {
				slots: slots.map((each) =>
					each === slot ? { ...slot, pickedAsset, aiApplied: false } : each,
				),
			};
		});
	}

	/** Shows another part of a video, or plays it louder. */
	changeShown(slotClipId: string, shown: ShownPart): Promise<void> {
		return this.#change(async ({ slots }) => ({
			slots: slots.map((slot) =>
				slot.slotClipId === slotClipId && slot.pickedAsset?.type === "video"
					? { ...slot, pickedAsset: { ...slot.pickedAsset, ...shown } }
					: slot,
			),
		}));
	}

	changeText(
		slotOverlayId: string,
		change: Partial<Pick<TemplateTextSlot, "userText" | "isVisible">>,
	): Promise<void> {
		return this.#change(async ({ textSlots }) => ({
			textSlots: textSlots.map((slot) =>
				slot.slotOverlayId === slotOverlayId ? { ...slot, ...change } : slot,
			),
		}));
	}

	changeSound(
		clipId: string,
		sound: Pick<TemplateAudioSlot, "userAssetUrl" | "userName">,
	): Promise<void> {
		return this.#change(async ({ audioSlots }) => ({
			audioSlots: audioSlots.map((slot) =>
				slot.clipId === clipId ? { ...slot, ...sound } : slot,
			),
		}));
	}

	/** From now on it is a film like any other: edits of its own would be lost in a template. */
	async becomeFilm(): Promise<void> {
		await this.session.whenStored();
		await changeProjectConfig(applyFolder(this.record.value.applyId), {
			templateApply: false,
		});
	}

	#change(
		change: (
			record: TemplateApplyRecord,
		) => Promise<Partial<TemplateApplyRecord>>,
	): Promise<void> {
		return this.#changes.enqueueSerialTask(async () => {
			const { session, template } = this;
			const changes = await change(this.record.value);
			const record = { ...this.record.value, ...changes };
			const film = await filledFilm(
				session.projectFolder,
				template,
				record,
				this.#versions(),
			);
			await session.edit("template", (before) => ({
				...before,
				...film,
				isMuted: before.isMuted,
			}));
			await changeTemplateApplyRecord(record.applyId, () => changes);
			this.record.value = record;
		});
	}

	/** Which media clips show now, or are about to. */
	#versions(): Map<string, number> {
		const { videoClips, videoOverlayClips } = this.session.project.value;
		const shown = [...videoClips, ...videoOverlayClips].map(
			({ clipId, activeVersion }) => [clipId, activeVersion] as const,
		);
		return new Map([...shown, ...this.#brought]);
	}
}
