import { ffmpegService } from "../../../media/ffmpeg/ffmpegService.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import { OrderedTaskQueue } from "../../../platform/orderedTaskQueue.ts";
import type { ProjectHistory } from "../../../project/history/projectHistory.ts";
import type { ProjectStateManager } from "../../../project/history/projectStateManager.ts";
import {
	findItem,
	type ProjectDocument,
	type ProjectState,
	snapshotProjectDocument,
} from "../../../project/projectDocument.ts";
import { type IdSeries, ProjectIds } from "../../../project/projectIds.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../project/timelineItem.ts";
import { EngineSync } from "../sync/engineSync.ts";
import { ItemFiles } from "../sync/itemFiles.ts";
import { followOverlays } from "../timeline/captions/overlayVoice.ts";
import { mergeChanges } from "../timeline/mergeChanges.ts";
import {
	lastMomentSec,
	videoClipAtTime,
} from "../timeline/tracks/mainTrack.ts";
import type { TimelineView } from "../timeline/tracks/snapping.ts";
import { timelineTotalDuration } from "../timeline/tracks/timelineLength.ts";
import {
	type TrackGroup,
	trackGroups,
} from "../timeline/tracks/trackGroups.ts";
import type { EditorEngine } from "./editorEngine.ts";
import { ListedProject } from "./listedProject.ts";
import { Playback } from "./playback.ts";
import { restoredState } from "./restoredState.ts";

/** A change with what goes along wherever a video over the film goes. */
const following =
	(change: (project: ProjectState) => ProjectState) =>
	(project: ProjectState): ProjectState =>
		followOverlays(project, change(project));

/** Only the project opened last on an engine may close what the engine shows. */
const shownBy = new WeakMap<EditorEngine, OpenProject>();

export const shownProject = (engine: EditorEngine) => shownBy.get(engine);

/**
 * An open project: its state, its undo steps, and the engine that shows it. A change
 * puts a new state in its place and the engine follows by itself; a commit makes it an
 * undo step. Nothing here knows of screens.
 */
export class OpenProject {
	readonly project: ValueNotifier<ProjectState>;
	readonly selectedId = new ValueNotifier<string | undefined>(undefined);
	/** The track group that the timeline unfolds into its lanes. */
	readonly focusedGroup = new ValueNotifier<TrackGroup | undefined>(undefined);
	/** Whether an open trial has changed anything. */
	readonly isTrialChanged = new ValueNotifier(false);
	/** Every item shows its keyframes, not only the selected one. */
	readonly inspectsKeyframes = new ValueNotifier(false);
	readonly playback: Playback;
	readonly canUndo: ValueNotifier<boolean>;
	readonly canRedo: ValueNotifier<boolean>;
	/** Why the last edit could not be stored; undefined while all are. */
	readonly saveError: ValueNotifier<unknown>;
	/** Where a history that could not be read was kept: tell the user. */
	readonly unreadableHistory?: string;
	/** The timeline's zoom: cuts fall on its whole pixels. */
	pixelsPerSecond = 50;

	readonly sync: EngineSync;
	/** The clip of the main track that the picture shows alone, as it was filmed. */
	readonly clipAlone = new ValueNotifier<TimelineItem | undefined>(undefined);
	/** Pieces and copies that clips got since the project was opened, in their order. */
	readonly copiedClips: { clipId: string; from: string }[] = [];
	/** Showing an item alone and ending that, one after the other. */
	readonly isolations = new OrderedTaskQueue();
	readonly #history: ProjectStateManager;
	readonly #ids: ProjectIds;
	readonly #unlock: () => void;
	readonly #listed: ListedProject;
	/** The project as a finger is changing it. */
	#touched?: ProjectState;
	/** The project without what an open tool tries out, while one does. */
	#beneath?: ProjectState;
	readonly #closing = new AbortController();
	/** Ends what still runs for the project when it is closed. */
	readonly closed = this.#closing.signal;

	constructor(
		readonly projectFolder: string,
		readonly engine: EditorEngine,
		project: ProjectState,
		history: ProjectStateManager,
		unlock: () => void,
	) {
		this.#history = history;
		this.#unlock = unlock;
		this.#listed = new ListedProject(projectFolder);
		history.saves.listen(() => this.#listed.noteLength(this.durationSec));
		this.project = new ValueNotifier(project);
		this.canUndo = history.canUndoProject;
		this.canRedo = history.canRedoProject;
		this.saveError = history.saveError;
		this.unreadableHistory = history.unreadableCopy;
		this.#ids = new ProjectIds(projectFolder, [
			project,
			...history.history.snapshots,
		]);
		this.playback = new Playback(engine, () => this.durationSec);
		this.sync = new EngineSync(
			engine,
			new ItemFiles(projectFolder),
			() => this.touched,
		);
		shownBy.set(engine, this);
	}

	/** Resolves when the engine shows the project. */
	async start(): Promise<void> {
		ffmpegService.resumeFfmpegService(this.projectFolder);
		await this.engine.initialize();
		await this.engine.closeCompositorSession();
		this.engine.compositorSetPreviewSize(1280, 720);
		this.#applyMute();
		if (!this.#history.currentProjectSnapshot) void this.commitEditorChange();
		this.#listed.noteLength(this.durationSec);
		await this.sync.scheduleTimelineSync();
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

	/** What snapping and cutting need to know of the timeline on screen. */
	get view(): TimelineView {
		return {
			pixelsPerSecond: this.pixelsPerSecond,
			playheadSec: this.playback.playhead.value,
		};
	}

	/** For values that a finger sets, which a running preview must not carry elsewhere. */
	get chosenView(): TimelineView {
		return { ...this.view, playheadSec: this.playback.chosenSec };
	}

	/**
	 * From here on, changes are tried out: `keepTrial` makes them one undo step, `dropTrial`
	 * leaves nothing of them. Edits that end meanwhile go beneath and are steps of their own.
	 */
	beginTrial(): void {
		this.#beneath = this.project.value;
	}

	/** Whether an open tool tries something out. */
	get isTrying(): boolean {
		return this.#beneath !== undefined;
	}

	/** Shows a change at once: a part of the open trial, or of the next commit. */
	change(change: (project: ProjectState) => ProjectState): void {
		this.#touched = undefined;
		this.#replace(following(change)(this.project.value));
	}

	/** Shows a change in place of all that the open trial has tried before. */
	tryOut(change: (project: ProjectState) => ProjectState): void {
		this.#touched = undefined;
		this.#replace(following(change)(this.#beneath ?? this.project.value));
	}

	keepTrial(label: string): Promise<void> {
		const isChanged = this.isTrialChanged.value;
		// What a finger still holds was not let go.
		this.#touched = undefined;
		this.#endTrial();
		return isChanged
			? this.commitEditorChange(label)
			: this.sync.scheduleTimelineSync();
	}

	dropTrial(): Promise<void> {
		this.#touched = undefined;
		const beneath = this.#beneath;
		if (beneath) this.#replace(beneath);
		this.#endTrial();
		return this.sync.scheduleTimelineSync();
	}

	#endTrial(): void {
		this.#beneath = undefined;
		this.isTrialChanged.value = false;
	}

	/** The project with what a finger is changing now. */
	get touched(): ProjectState {
		return this.#touched ?? this.project.value;
	}

	/**
	 * Lets the picture, and nothing else, follow a finger: sixty times a second is too much
	 * for all that listens to the project. `change` with the same ends it.
	 */
	touch(
		change: (project: ProjectState) => ProjectState,
		{ isOnPicture = true } = {},
	): ProjectState {
		this.#touched = following(change)(this.project.value);
		if (isOnPicture) this.sync.scheduleStackSync();
		return this.#touched;
	}

	/** Silences the preview and the film. It stays so, also after an undo. */
	toggleMute(): void {
		const isMuted = !this.project.value.isMuted;
		this.#history.setMutedInAllSteps(isMuted);
		this.#changeBeneath((project) => ({ ...project, isMuted }));
	}

	/** Resolves when all edits so far are stored, or could not be. */
	save(): Promise<void> {
		return this.#history.saveProjectState();
	}

	/** Makes what is there an undo step; resolves when the engine shows all of it. */
	commitEditorChange(label?: string): Promise<void> {
		this.#history.pushProjectSnapshot(
			snapshotProjectDocument(this.#beneath ?? this.project.value, label),
		);
		this.#listed.dropThumbnail();
		return this.sync.scheduleTimelineSync();
	}

	/** A change that is an undo step by itself, also while a tool tries something out. */
	edit(
		label: string | undefined,
		change: (project: ProjectState) => ProjectState,
	): Promise<void> {
		this.#touched = undefined;
		this.#changeBeneath(change);
		return this.commitEditorChange(label);
	}

	/** What fingers do to an item: a part of the open trial, else an undo step. */
	editByHand(
		label: string,
		change: (project: ProjectState) => ProjectState,
	): Promise<void> {
		if (!this.#beneath) return this.edit(label, change);
		this.change(change);
		return this.sync.scheduleTimelineSync();
	}

	/** The undo step that the film stands at: the same one whenever it stands there. */
	get latestStep(): ProjectDocument | undefined {
		return this.#history.currentProjectSnapshot;
	}

	/** All that undo and redo lead to. */
	get steps(): ProjectHistory {
		return this.#history.history;
	}

	/**
	 * Adds a step for what was made beside the editing, after the one at `index`; those after
	 * it change in the same way. Resolves when that is stored.
	 */
	async insertStep(
		index: number,
		label: string,
		change: (project: ProjectState) => ProjectState,
	): Promise<void> {
		if (index <= this.steps.historyIndex) {
			this.#touched = undefined;
			this.#changeBeneath(change);
		}
		const stored = this.#history.insertStep(index, label, change);
		this.#listed.dropThumbnail();
		await Promise.all([stored, this.sync.scheduleTimelineSync()]);
	}

	/** Resolves when all edits so far are stored; fails when they can't be. */
	whenStored(): Promise<void> {
		return this.#history.whenStored();
	}

	undo(): Promise<void> {
		return this.#restore(this.#history.undoProjectState());
	}

	redo(): Promise<void> {
		return this.#restore(this.#history.stepForwardInEdits());
	}

	/** Selects an item, or nothing; the playhead moves onto it by the shortest way. */
	selectTimelineItem(clipId: string | undefined): void {
		this.selectedId.value = clipId;
		const item = this.selectedItem;
		if (!item) return;
		// An unfolded group would hide what lies over the clip.
		if (this.project.value.videoClips.includes(item))
			this.focusedGroup.value = undefined;
		const time = this.playback.playhead.value;
		const lastMoment = itemEndSec(item) - lastMomentSec;
		const inside = Math.max(item.startSec, Math.min(time, lastMoment));
		if (inside !== time) void this.playback.seek(inside);
	}

	/** For tools that work on one clip; a selected overlay stays selected. */
	selectClipUnderPlayhead(): void {
		const { videoClips, videoOverlayClips } = this.project.value;
		const id = this.selectedId.value;
		if (videoOverlayClips.some(({ clipId }) => clipId === id)) return;
		const time = this.playback.playhead.value;
		const clip = videoClipAtTime(videoClips, time) ?? videoClips[0];
		this.selectTimelineItem(clip?.clipId);
	}

	async seekToItem(clipId: string): Promise<void> {
		const found = findItem(this.project.value, clipId);
		if (found) await this.playback.seek(found.item.startSec);
	}

	/** An id that was never used, such as "clip_7". */
	takeId(series: IdSeries): string {
		let id = "";
		this.#changeBeneath((before) => {
			const [taken, project] = this.#ids.take(before, series);
			id = taken;
			return project;
		});
		return id;
	}

	/** A number for new media of a clip, above all versions that undo steps may show. */
	takeVersion(clipId: string): number {
		return this.#ids.takeVersion(clipId);
	}

	/** Stores what is left to store; whatever still runs for this project ends in nothing. */
	async close(): Promise<void> {
		if (this.closed.aborted) return;
		this.#closing.abort();
		ffmpegService.stopFfmpegService(this.projectFolder);
		this.playback.close();
		this.sync.close();
		if (shownBy.get(this.engine) === this) {
			shownBy.delete(this.engine);
			this.engine.compositorSetVolume(1);
			void this.engine.closeCompositorSession();
		}
		await this.#history.close();
		this.#unlock();
	}

	#changeBeneath(change: (project: ProjectState) => ProjectState): void {
		const before = this.#beneath;
		const changed = following(change);
		if (!before) {
			this.#replace(changed(this.project.value));
			return;
		}
		const beneath = changed(before);
		const shown = mergeChanges(this.project.value, before, beneath);
		this.#beneath = beneath;
		this.#replace(shown);
	}

	#replace(project: ProjectState): void {
		const before = this.project.value;
		if (this.closed.aborted || project === before) return;
		this.project.value = project;
		this.#foldWhenEmptied(before);
		this.isTrialChanged.value =
			this.#beneath !== undefined && project !== this.#beneath;
		if (!this.selectedItem) this.selectedId.value = undefined;
		if (this.playback.playhead.value > this.durationSec)
			void this.playback.seek(this.durationSec);
		if (project.isMuted !== before.isMuted) this.#applyMute();
		this.sync.scheduleStackSync();
	}

	/** The last item of an unfolded group has gone: all others would stay hidden for it. */
	#foldWhenEmptied(before: ProjectState): void {
		const group = this.focusedGroup.value;
		if (!group || this.#beneath) return;
		const track = trackGroups[group];
		if (before[track].length && !this.project.value[track].length)
			this.focusedGroup.value = undefined;
	}

	#restore(document: ProjectDocument | undefined): Promise<void> {
		if (!document) return Promise.resolve();
		const restored = this.#restored(document);
		if (this.#beneath) this.#beneath = restored;
		this.#replace(restored);
		this.#listed.dropThumbnail();
		return this.sync.scheduleTimelineSync();
	}

	/** Steps of older projects may not tell the canvas size: it stays as it is. */
	#restored(document: ProjectDocument): ProjectState {
		const restored = restoredState(document);
		if (restored.canvasWidth && restored.canvasHeight) return restored;
		const { canvasWidth, canvasHeight } = this.project.value;
		return { ...restored, canvasWidth, canvasHeight };
	}

	#applyMute(): void {
		this.engine.compositorSetVolume(this.project.value.isMuted ? 0 : 1);
	}
}
