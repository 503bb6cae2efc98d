import type { FaceArea } from "../../../engine/models/faces/findFaces.ts";
import {
	readTemplateProject,
	type TemplateProject,
} from "../../../protocol/templates/templateProject.ts";
import {
	facesIn,
	foundSoon,
	glancePixels,
} from "../../editor/faces/facesIn.ts";
import type { EditorSession } from "../../editor/video/session/editorSession.ts";
import { callOffJob } from "../../jobs/storedJobs.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { OrderedTaskQueue } from "../../platform/orderedTaskQueue.ts";
import {
	clipMediaPath,
	clipVersionFolder,
} from "../../project/clips/clipFiles.ts";
import { changeProjectConfig } from "../../project/folders/projectFolders.ts";
import { findItem } from "../../project/projectDocument.ts";
import type { TimelineItem } from "../../project/timelineItem.ts";
import { filmIdsOf } from "../snapshot/instantiateTemplate.ts";
import { soundInPlace } from "../snapshot/mediaInPlace.ts";
import { neededSecOf, type TemplateSlotFill } from "../snapshot/slotFill.ts";
import { type AiPlace, aiPlacesOf, isMadeAnew } from "./aiPlaces.ts";
import {
	applyFolder,
	changeTemplateApplyRecord,
	loadTemplateApplyRecord,
	type TemplateApplyRecord,
} from "./applyRecord.ts";
import { assetFor, filledFilm, storePick } from "./filledFilm.ts";
import { pickForModel } from "./pickForModel.ts";
import { withAllPlaces } from "./placesOf.ts";
import { recordOfFilm } from "./recordOfFilm.ts";
import { statusOf } from "./unseenFilms.ts";

/** The film is there, but nobody knows any more which template it fills. */
export class LostTemplateError extends Error {}

/**
 * A filled template that is open: its places can be filled anew. The film that plays is the
 * session's, an ordinary project, which tools may change; the record beside it follows.
 */
export class TemplateApply {
	readonly record: ValueNotifier<TemplateApplyRecord>;
	/** One change after the other: each makes the film anew. */
	readonly #changes = new OrderedTaskQueue();

	#aiPlaces: readonly AiPlace[] = [];
	/** By the paths of media, and moments in them. */
	readonly #faces = new Map<string, Promise<readonly FaceArea[]>>();

	private constructor(
		readonly session: EditorSession,
		record: TemplateApplyRecord,
		readonly template: TemplateProject,
	) {
		this.record = new ValueNotifier(withAllPlaces(record, template));
		this.#follow();
	}

	/** Fails with a `LostTemplateError` where no template was filled that can be read. */
	static async open(session: EditorSession): Promise<TemplateApply> {
		const record = await loadTemplateApplyRecord(session.projectFolder);
		if (!record) throw new LostTemplateError(session.projectFolder);
		const apply = new TemplateApply(session, record, templateOf(record));
		apply.#aiPlaces = await aiPlacesOf(apply.template);
		return apply;
	}

	/** Also what the app was closed before it could write down. */
	#follow(): void {
		let isComing = false;
		const follow = () => {
			const { session } = this;
			if (isComing || session.isTrying) return;
			isComing = true;
			this.#changes
				.enqueueSerialTask(() => {
					isComing = false;
					return this.#noteFilm();
				})
				// It follows the film again when it is opened.
				.catch(() => {});
		};
		this.session.project.listen(follow);
		// Only when a tool was kept is its trial a part of the film.
		this.session.isTrialChanged.listen(follow);
		follow();
	}

	/** Without what an open tool tries out. */
	async #noteFilm(): Promise<void> {
		const { template, record, session } = this;
		const film = session.latestStep ?? session.project.value;
		await this.#note(
			recordOfFilm(template, record.value, film, (item) => this.mediaOf(item)),
		);
	}

	async #note(changes: Partial<TemplateApplyRecord>): Promise<void> {
		const { value: before } = this.record;
		const after = { ...before, ...changes };
		if (JSON.stringify(after) === JSON.stringify(before)) return;
		this.record.value = after;
		await changeTemplateApplyRecord(after.applyId, () => changes);
	}

	/** The clip of the film that a place of the template has become. */
	clipOf(slotClipId: string): TimelineItem | undefined {
		const clipId = filmIdsOf(this.template).clips.get(slotClipId) ?? "";
		return findItem(this.session.project.value, clipId)?.item;
	}

	/** The place of the template that a clip of the film fills. */
	slotOf(clipId: string | undefined): TemplateSlotFill | undefined {
		const { clips } = filmIdsOf(this.template);
		return this.record.value.slots.find(
			({ slotClipId }) => clips.get(slotClipId) === clipId,
		);
	}

	/** Where the media lie that a clip shows. */
	mediaOf({ clipId, activeVersion }: TimelineItem): string | undefined {
		return clipMediaPath(clipId, activeVersion, this.session.projectFolder);
	}

	/** What a sound of the film is in the template itself. */
	ownSoundOf(clipId: string) {
		const { clips } = filmIdsOf(this.template);
		const own = this.template.audioClips.find(
			(sound) => clips.get(sound.clipId) === clipId,
		);
		return own && { ...soundInPlace(own), contentOffsetSec: 0, label: "" };
	}

	/** The clip of a text, by its overlay in the template. */
	textOf(slotOverlayId: string): TimelineItem | undefined {
		const id = filmIdsOf(this.template).overlays.get(slotOverlayId);
		const { textClips } = this.session.project.value;
		return textClips.find(({ overlayId }) => overlayId === id);
	}

	/** The place as it is made anew with whatever is put there; nothing for all others. */
	aiPlaceOf(slotClipId: string): AiPlace | undefined {
		return this.#aiPlaces.find(
			(place) => place.slotClipId === slotClipId && isMadeAnew(place),
		);
	}

	neededSec(slotClipId: string): number {
		return neededSecOf(this.template, slotClipId);
	}

	/**
	 * Puts something else into a place; what is too short for it fails with a sentence for the
	 * user. Tells whether it is a photo.
	 */
	fill(slotClipId: string, picked: File): Promise<boolean> {
		return this.#changes.enqueueSerialTask(async () => {
			const { session, template } = this;
			const { projectFolder, engine } = session;
			const clipId = filmIdsOf(template).clips.get(slotClipId) as string;
			const version = session.takeVersion(clipId);
			const folder = clipVersionFolder(clipId, version, projectFolder);
			const place = this.aiPlaceOf(slotClipId);
			const stored = await storePick(folder, picked, engine);
			const pick = await pickForModel(place, stored, engine);
			const faces = foundSoon(pick.faces);
			const pickedAsset = await assetFor(template, slotClipId, {
				...pick,
				faces,
			});
			const withPick = (slot: TemplateSlotFill) =>
				slot.slotClipId === slotClipId
					? { ...slot, pickedAsset, aiApplied: false }
					: slot;
			const fillAsEdited = async () => {
				await this.#noteFilm();
				const slots = this.record.value.slots.map(withPick);
				const film = await filledFilm(
					projectFolder,
					template,
					{ ...this.record.value, slots },
					{
						versions: this.#versions().set(clipId, version),
						facesOf: (clip) =>
							clip.clipId === clipId ? faces : this.#facesOf(clip),
					},
				);
				return { slots, film };
			};
			// The user may go on meanwhile.
			let step = session.latestStep;
			let filled = await fillAsEdited();
			while (session.latestStep !== step) {
				step = session.latestStep;
				filled = await fillAsEdited();
			}
			const { slots, film } = filled;
			await session.edit("template", (before) => ({
				...before,
				...film,
				isMuted: before.isMuted,
			}));
			const { [slotClipId]: jobId, ...aiJobs } = this.record.value.aiJobs;
			if (jobId) await callOffJob(jobId);
			await this.#note({ slots, aiJobs });
			return stored.isImage;
		});
	}

	/** Of what has been there before. */
	#facesOf(clip: TimelineItem): Promise<readonly FaceArea[]> {
		const path = this.mediaOf(clip);
		if (!path) return Promise.resolve([]);
		const { engine } = this.session;
		const atSec = clip.contentOffsetSec + clip.trimStartSec;
		const seen = `${path} ${atSec}`;
		const faces =
			this.#faces.get(seen) ??
			facesIn(engine.pictureAt(path, atSec, glancePixels));
		this.#faces.set(seen, faces);
		return foundSoon(faces);
	}

	/** Remembers what the server does for a place, so that it is never ordered twice. */
	noteAiJob(slotClipId: string, jobId: string): Promise<void> {
		return this.#changes.enqueueSerialTask(() =>
			this.#note({
				aiJobs: { ...this.record.value.aiJobs, [slotClipId]: jobId },
			}),
		);
	}

	/** The user looks at it: once the server is done with it, they need no further word. */
	noteSeen(): Promise<void> {
		return this.#changes.enqueueSerialTask(() => {
			const status = statusOf(this.session.projectFolder);
			return this.#note({ status, notified: status !== "processing" });
		});
	}

	/** From now on it is a film like any other: edits of its own would be lost in a template. */
	async becomeFilm(): Promise<void> {
		await this.#changes.waitQueueIdle();
		await this.session.whenStored();
		await changeProjectConfig(applyFolder(this.record.value.applyId), {
			templateApply: false,
		});
	}

	/** Why the last edit could not be stored; undefined while all are. */
	get saveError() {
		return this.session.saveError;
	}

	async close(): Promise<void> {
		await this.#changes.waitQueueIdle();
		await this.session.close();
	}

	/** Which media clips show now. */
	#versions(): Map<string, number> {
		const { videoClips, videoOverlayClips } = this.session.project.value;
		return new Map(
			[...videoClips, ...videoOverlayClips].map(
				({ clipId, activeVersion }) => [clipId, activeVersion] as const,
			),
		);
	}
}

/** What lies on the device may have come from anywhere, too. */
function templateOf(record: TemplateApplyRecord): TemplateProject {
	try {
		return readTemplateProject(record.templateSnapshot, record.templateId);
	} catch (error) {
		throw new LostTemplateError(record.applyId, { cause: error });
	}
}
