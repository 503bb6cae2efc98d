import { ExportError } from "../../../../engine/export/exportError.ts";
import { modelEngine } from "../../../native/modelEngine.ts";
import { logWarning } from "../../../platform/log/appLog.ts";
import { OrderedTaskQueue } from "../../../platform/orderedTaskQueue.ts";
import { deleteUnusedClipVersions } from "../../../project/clips/clipFiles.ts";
import { setCurrentProjectFolder } from "../../../project/folders/currentProjectFolder.ts";
import { ProjectStateManager } from "../../../project/history/projectStateManager.ts";
import {
	changeItem,
	type ProjectState,
} from "../../../project/projectDocument.ts";
import { leaveProject, lockProject } from "../../../project/projectLock.ts";
import type { ClipTransition } from "../../../project/timelineItem.ts";
import { EditorJobs } from "../../jobs/editorJobs.ts";
import { Toolbox } from "../../tools/toolbox.ts";
import { deleteUnusedFaces } from "../faces/knownFaces.ts";
import type { EditorEngine } from "../film/editorEngine.ts";
import { OpenProject } from "../film/openProject.ts";
import type { PickedMedia } from "../media/clipMedia.ts";
import type { LeftOut } from "../media/storeMainClips.ts";
import { VoiceEffects } from "../media/voiceEffects.ts";
import { deleteUnusedSounds } from "../sound/deleteUnusedSounds.ts";
import { VoiceOver } from "../sound/voiceOver.ts";
import { applyMotionToClip } from "../timeline/edits/changeSpeed.ts";
import { deleteItem } from "../timeline/edits/deleteItem.ts";
import {
	addKeyframeAtPlayhead,
	deleteKeyframeAtPlayhead,
} from "../timeline/keyframes/keyframesAtPlayhead.ts";
import type { PanelTool } from "../tools/tool.ts";
import { isolateItem } from "../trials/isolateItem.ts";
import { previewTransition } from "../trials/previewTransition.ts";
import { addMainClips, addMediaOverlay } from "./addMedia.ts";
import { addText, type NewText } from "./addText.ts";
import { whenProjectIsMade } from "./createVideoProject.ts";
import {
	duplicateTimelineItem,
	type NewItem,
} from "./duplicateTimelineItem.ts";
import type { ExportSettings } from "./exportSettings.ts";
import { exportTimeline } from "./exportTimeline.ts";
import { FilmFaces } from "./filmFaces.ts";
import { ItemDrag, type ItemDragOptions } from "./itemDrag.ts";
import { replaceItemMedia } from "./replaceItemMedia.ts";
import { splitAtPlayhead } from "./splitAtPlayhead.ts";
import { loadProject } from "./storedProject.ts";
import { beginToolTrial } from "./toolTrial.ts";

/** An open video project with everything that can be done to it. */
export class EditorSession extends OpenProject {
	readonly toolbox = new Toolbox<EditorSession, PanelTool>(this, (tool) =>
		beginToolTrial(this, tool),
	);
	/** What is worked out beside the editing, such as another version of a clip. */
	readonly jobs = new EditorJobs();

	readonly voiceOver = new VoiceOver(this);
	readonly voiceEffects = new VoiceEffects(this.projectFolder, () =>
		this.sync.scheduleStackSync(),
	);

	/** Whose faces are where in the clips that blur some. */
	readonly filmFaces = new FilmFaces(
		this.projectFolder,
		this.jobs,
		() => this.project.value,
	);

	/** Two quick taps must not cut or copy the same state twice. */
	readonly #operations = new OrderedTaskQueue();
	/** New clips follow each other as they were picked, however long each one takes. */
	readonly #additions = new OrderedTaskQueue();

	/** Opens a project as it was left; one without a history begins with its first clip. */
	static async open(
		projectFolder: string,
		engine: EditorEngine,
	): Promise<EditorSession> {
		await whenProjectIsMade(projectFolder);
		const unlock = await lockProject(projectFolder);
		const history = new ProjectStateManager(projectFolder);
		let session: EditorSession | undefined;
		try {
			setCurrentProjectFolder(projectFolder);
			const project = await loadProject(history, projectFolder, engine);
			session = new EditorSession(
				projectFolder,
				engine,
				project,
				history,
				unlock,
			);
			await session.start();
			session.#deleteUnusedMedia();
			session.#followNeeds();
			return session;
		} catch (error) {
			await session?.close();
			await history.close();
			unlock();
			throw error;
		}
	}

	override async close(): Promise<void> {
		leaveProject(this.projectFolder);
		try {
			await this.voiceOver.close();
		} finally {
			// Jobs then know that it is the project that ends, not what they are for.
			const closed = super.close();
			this.jobs.close();
			this.voiceEffects.follow([]);
			await closed;
		}
	}

	/** What no undo step shows any more. */
	#deleteUnusedMedia(): void {
		const { projectFolder } = this;
		const { snapshots } = this.steps;
		Promise.all([
			deleteUnusedClipVersions(projectFolder, snapshots).then(() =>
				deleteUnusedFaces(projectFolder),
			),
			deleteUnusedSounds(projectFolder, snapshots),
		]).catch((error) => logWarning("Unused media stay", error));
	}

	#followNeeds(): void {
		this.filmFaces.listen(() => void this.sync.scheduleTimelineSync());
		const follow = () => {
			this.voiceEffects.follow(this.project.value.audioClips);
			this.filmFaces.follow();
		};
		this.project.listen(follow);
		follow();
		this.selectedId.listen(() => this.#askForWords());
	}

	/** A selected text without words asks for them; the film shows nothing there. */
	#askForWords(): void {
		const { selectedItem, sync } = this;
		const writtenId = selectedItem?.lottieAssetPath && selectedItem.clipId;
		if (writtenId === sync.options.writtenId) return;
		sync.options = { ...sync.options, writtenId };
		sync.scheduleStackSync();
	}

	// Media

	/** Files that can't be used are left out; when none can be, this fails. */
	addMainClips(
		picked: readonly PickedMedia[],
		onLeftOut: LeftOut,
		onStored?: (count: number) => void,
	): Promise<string[]> {
		return addMainClips(this, picked, this.#additions, onLeftOut, onStored);
	}

	async addMainClip(picked: PickedMedia): Promise<string> {
		const [clipId] = await addMainClips(this, [picked], this.#additions);
		return clipId as string;
	}

	addMediaOverlay(picked: PickedMedia): Promise<string> {
		return addMediaOverlay(this, picked);
	}

	replaceItemMedia(clipId: string, picked: PickedMedia): Promise<void> {
		return replaceItemMedia(this, clipId, picked);
	}

	addText(text: NewText): Promise<string> {
		return addText(this, text);
	}

	// Items

	splitAtPlayhead(): Promise<string | undefined> {
		return whenShown(
			this.#operations.enqueueSerialTask(() => splitAtPlayhead(this)),
		);
	}

	duplicateTimelineItem(clipId: string): Promise<string | undefined> {
		return whenShown(duplicateTimelineItem(this, clipId, this.#operations));
	}

	/** Resolves once the pieces and copies that were asked for are there, and selected. */
	whenCut(): Promise<void> {
		return this.#operations.enqueueSerialTask(() => {});
	}

	/** A cut or a copy that is still being made is the newest step: not the one before it. */
	override undo(): Promise<void> {
		return this.#operations.enqueueSerialTask(() => super.undo());
	}

	override redo(): Promise<void> {
		return this.#operations.enqueueSerialTask(() => super.redo());
	}

	/** For a finger or a key that moves an item or one of its edges. */
	dragItem(clipId: string, options?: ItemDragOptions): ItemDrag {
		return new ItemDrag(this, clipId, options);
	}

	deleteTimelineItem(clipId: string): Promise<void> {
		return this.editByHand(`delete ${clipId}`, (project) =>
			deleteItem(project, clipId),
		);
	}

	/** Plays a part of a clip, given by fractions of its length, faster or slower. */
	applyMotionToClip(
		clipId: string,
		speed: number,
		endFraction = 1,
		startFraction = 0,
	): Promise<void> {
		return this.edit(`motion ${clipId} segments`, (project) =>
			applyMotionToClip(project, clipId, speed, endFraction, startFraction),
		);
	}

	applyFaceBlur(
		clipId: string,
		faceBlurConfig: Readonly<Record<string, unknown>> | undefined,
	): Promise<void> {
		return this.edit(`face blur ${clipId}`, (project) =>
			changeItem(project, clipId, (clip) => ({ ...clip, faceBlurConfig })),
		);
	}

	/** Plays a transition that an open tool tries out. */
	previewTransition(
		clipId: string,
		transition: ClipTransition | undefined,
	): Promise<void> {
		return previewTransition(this, clipId, transition);
	}

	// Keyframes of the selected item

	addKeyframeAtPlayhead(): Promise<void> {
		return this.#editKeyframes("keyframe add ", addKeyframeAtPlayhead);
	}

	deleteKeyframeAtPlayhead(): Promise<void> {
		return this.#editKeyframes("keyframe delete ", deleteKeyframeAtPlayhead);
	}

	async #editKeyframes(
		label: string,
		edit: typeof addKeyframeAtPlayhead,
	): Promise<void> {
		const clipId = this.selectedId.value;
		if (clipId === undefined) return;
		const change = (project: ProjectState) => edit(project, clipId, this.view);
		// A tool whose values keyframes move keeps or drops them with its own change.
		if (this.toolbox.open.value?.keyframedProperties)
			await this.editByHand(label + clipId, change);
		else await this.edit(label + clipId, change);
	}

	// The whole project

	async setLinkMode(linkMode: boolean): Promise<void> {
		if (linkMode !== this.project.value.linkMode)
			await this.edit(`link mode ${linkMode ? "on" : "off"}`, (project) => ({
				...project,
				linkMode,
			}));
	}

	isolateItem(clipId: string): Promise<() => Promise<void>> {
		return isolateItem(this, clipId);
	}

	async exportTimeline(
		settings: ExportSettings,
		signal?: AbortSignal,
	): Promise<string | undefined> {
		await Promise.all([
			this.voiceEffects.whenWhole(),
			this.filmFaces.whenKnown(signal).catch((cause) => {
				signal?.throwIfAborted();
				throw new ExportError("unknownFaces", "Faces could not be followed.", {
					cause,
				});
			}),
		]);
		// Saving a film takes all the memory there is.
		modelEngine.rest();
		return exportTimeline(this, settings, signal);
	}
}

/** The next operation need not wait until the picture has followed; whoever asked for one does. */
async function whenShown(
	adding: Promise<NewItem | undefined>,
): Promise<string | undefined> {
	const added = await adding;
	await added?.shown;
	return added?.clipId;
}
