import type { CompositorController } from "../../native/compositorController.ts";
import { localFileExists } from "../../platform/files/localFiles.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { OrderedTaskQueue } from "../../platform/orderedTaskQueue.ts";
import { deleteUnusedClipVersions } from "../../project/clips/clipFiles.ts";
import { setCurrentProjectFolder } from "../../project/folders/currentProjectFolder.ts";
import { ProjectStateManager } from "../../project/history/projectStateManager.ts";
import {
	findItem,
	type ProjectDocument,
	type ProjectState,
	snapshotProjectDocument,
} from "../../project/projectDocument.ts";
import { type IdSeries, ProjectIds } from "../../project/projectIds.ts";
import { itemEndSec, type TimelineItem } from "../../project/timelineItem.ts";
import { EngineSync } from "../sync/engineSync.ts";
import { ItemFiles } from "../sync/itemFiles.ts";
import { timelineTotalDuration } from "../sync/timelineLength.ts";
import { deleteItem } from "../timeline/deleteItem.ts";
import { firstClipKey, withMainTrack } from "../timeline/mainTrack.ts";
import type { TimelineView } from "../timeline/snapping.ts";
import { addMainClip, addMediaOverlay } from "./addMedia.ts";
import type { PickedMedia } from "./clipMedia.ts";
import { duplicateTimelineItem } from "./duplicateItem.ts";
import type { ExportSettings } from "./exportSettings.ts";
import { exportTimeline } from "./exportTimeline.ts";
import { firstProjectState } from "./firstProjectState.ts";
import { isolateItem } from "./isolateItem.ts";
import { Playback } from "./playback.ts";
import { lockProject } from "./projectLock.ts";
import {
	projectThumbnailPath,
	storeProjectThumbnail,
} from "./projectThumbnail.ts";
import { replaceItemMedia } from "./replaceMedia.ts";
import { splitAtPlayhead } from "./splitAtPlayhead.ts";

/**
 * An open video project and everything that can be done to it, with or without a
 * screen. `project` holds all that can be edited: a change puts a new state in its
 * place, the engine follows by itself, and a commit makes it an undo step.
 */
export class EditorSession {
	readonly project: ValueNotifier<ProjectState>;
	readonly selectedId = new ValueNotifier<string | undefined>(undefined);
	readonly playback: Playback;
	readonly canUndo: ValueNotifier<boolean>;
	readonly canRedo: ValueNotifier<boolean>;
	/** The timeline's zoom: cuts fall on its whole pixels. */
	pixelsPerSecond = 50;

	readonly sync: EngineSync;
	readonly #ids: ProjectIds;
	readonly #thumbnails = new OrderedTaskQueue();
	/** Two quick taps must not cut or copy the same state twice. */
	readonly #operations = new OrderedTaskQueue();
	#thumbnailKey?: string;
	#isClosed = false;

	/** Opens a project as it was left; one without a history begins with its first clip. */
	static async open(
		projectFolder: string,
		engine: CompositorController,
	): Promise<EditorSession> {
		const unlock = await lockProject(projectFolder);
		const history = new ProjectStateManager(projectFolder);
		try {
			setCurrentProjectFolder(projectFolder);
			await history.loadProjectState();
			const stored = history.currentProjectSnapshot;
			const project = stored
				? laidOut(stored)
				: await firstProjectState(projectFolder, engine);
			const session = new EditorSession(
				{ projectFolder, engine, history, unlock },
				project,
			);
			await session.#start();
			return session;
		} catch (error) {
			await history.close();
			unlock();
			throw error;
		}
	}

	private constructor(
		private readonly opened: {
			projectFolder: string;
			engine: CompositorController;
			history: ProjectStateManager;
			unlock: () => void;
		},
		project: ProjectState,
	) {
		const { projectFolder, engine, history } = opened;
		this.project = new ValueNotifier(project);
		this.canUndo = history.canUndoProject;
		this.canRedo = history.canRedoProject;
		this.#ids = new ProjectIds(projectFolder, [
			project,
			...history.history.snapshots,
		]);
		this.playback = new Playback(engine, () => this.durationSec);
		this.sync = new EngineSync(
			engine,
			new ItemFiles(projectFolder),
			() => this.project.value,
		);
	}

	get projectFolder(): string {
		return this.opened.projectFolder;
	}

	get engine(): CompositorController {
		return this.opened.engine;
	}

	/** Where a history that could not be read was kept: tell the user. */
	get unreadableHistory(): string | undefined {
		return this.opened.history.unreadableCopy;
	}

	get isClosed(): boolean {
		return this.#isClosed;
	}

	get durationSec(): number {
		return timelineTotalDuration(this.project.value);
	}

	get selectedItem(): TimelineItem | undefined {
		const id = this.selectedId.value;
		return id === undefined
			? undefined
			: findItem(this.project.value, id)?.item;
	}

	get view(): TimelineView {
		return {
			pixelsPerSecond: this.pixelsPerSecond,
			playheadSec: this.playback.playhead.value,
		};
	}

	/** Shows a change at once; it becomes an undo step with the next commit. */
	change(change: (project: ProjectState) => ProjectState): void {
		this.#replace(change(this.project.value));
	}

	/** Takes back all changes since the last commit. */
	revert(): void {
		const committed = this.opened.history.currentProjectSnapshot;
		if (committed) this.#replace(laidOut(committed));
	}

	/** Makes what is shown an undo step; resolves when the engine shows all of it. */
	commitEditorChange(label?: string): Promise<void> {
		this.opened.history.pushProjectSnapshot(
			snapshotProjectDocument(this.project.value, label),
		);
		this.#refreshThumbnail();
		return this.sync.scheduleTimelineSync();
	}

	/** A change that is an undo step by itself. */
	edit(
		label: string | undefined,
		change: (project: ProjectState) => ProjectState,
	): Promise<void> {
		this.change(change);
		return this.commitEditorChange(label);
	}

	undo(): Promise<void> {
		return this.#restore(this.opened.history.undoProjectState());
	}

	redo(): Promise<void> {
		return this.#restore(this.opened.history.stepForwardInEdits());
	}

	/** An id that was never used, such as "clip_7". */
	takeId(series: IdSeries): string {
		const [id, project] = this.#ids.take(this.project.value, series);
		this.#replace(project);
		return id;
	}

	/** A number for new media of a clip, above all versions that undo steps may show. */
	takeVersion(clipId: string): number {
		return this.#ids.takeVersion(clipId);
	}

	// What can be done to the timeline

	/** Selects an item, or nothing; the playhead moves onto it. */
	selectTimelineItem(clipId: string | undefined): void {
		this.selectedId.value = clipId;
		const item = this.selectedItem;
		if (!item) return;
		const time = this.playback.playhead.value;
		if (time < item.startSec || time >= itemEndSec(item))
			void this.seekToItem(item.clipId);
	}

	async seekToItem(clipId: string): Promise<void> {
		const found = findItem(this.project.value, clipId);
		if (found) await this.playback.seek(found.item.startSec);
	}

	addMainClip = (picked: PickedMedia) => addMainClip(this, picked);
	addMediaOverlay = (picked: PickedMedia) => addMediaOverlay(this, picked);
	splitAtPlayhead = () =>
		this.#operations.enqueueSerialTask(() => splitAtPlayhead(this));
	duplicateTimelineItem = (clipId: string) =>
		this.#operations.enqueueSerialTask(() =>
			duplicateTimelineItem(this, clipId),
		);
	replaceItemMedia = (clipId: string, picked: PickedMedia) =>
		replaceItemMedia(this, clipId, picked);
	deleteTimelineItem = (clipId: string) =>
		this.edit(`delete ${clipId}`, (project) => deleteItem(project, clipId));
	isolateItem = (clipId: string) => isolateItem(this, clipId);
	exportTimeline = (settings: ExportSettings) => exportTimeline(this, settings);

	/** Stores what is left to store; whatever still runs for this project ends in nothing. */
	async close(): Promise<void> {
		if (this.#isClosed) return;
		this.#isClosed = true;
		this.playback.close();
		this.sync.close();
		await this.opened.history.close();
		this.opened.unlock();
	}

	async #start(): Promise<void> {
		const { history, projectFolder } = this.opened;
		if (localFileExists(projectThumbnailPath(projectFolder)))
			this.#thumbnailKey = firstClipKey(this.project.value);
		this.#applyMute();
		if (history.currentProjectSnapshot) await this.sync.scheduleTimelineSync();
		else await this.commitEditorChange();
		deleteUnusedClipVersions(projectFolder, history.history.snapshots).catch(
			(error) => logWarning("Unused clip versions stay", error),
		);
	}

	#replace(project: ProjectState): void {
		if (this.#isClosed) return;
		const { isMuted } = this.project.value;
		this.project.value = project;
		if (!this.selectedItem) this.selectedId.value = undefined;
		if (project.isMuted !== isMuted) this.#applyMute();
		this.sync.scheduleStackSync();
	}

	#restore(document: ProjectDocument | undefined): Promise<void> {
		if (!document) return Promise.resolve();
		this.selectedId.value = undefined;
		const synced = this.sync.scheduleTimelineSync();
		this.#replace(laidOut(document));
		this.#refreshThumbnail();
		return synced;
	}

	#applyMute(): void {
		this.engine.compositorSetVolume(this.project.value.isMuted ? 0 : 1);
	}

	#refreshThumbnail(): void {
		const key = firstClipKey(this.project.value);
		const clip = this.project.value.videoClips[0];
		if (!clip || key === this.#thumbnailKey) return;
		this.#thumbnailKey = key;
		this.#thumbnails
			.enqueueSerialTask(() =>
				storeProjectThumbnail(this.projectFolder, clip, this.engine),
			)
			.catch((error) => logWarning("Project thumbnail refresh failed", error));
	}
}

/** Projects from older versions may have gaps between their clips. */
function laidOut(project: ProjectState): ProjectState {
	return withMainTrack(project, project.videoClips);
}
