import type { StackTrack } from "../../../../engine/protocol/stack.ts";
import type { CompositorController } from "../../../native/compositorController.ts";
import { logError } from "../../../platform/log/appLog.ts";
import { OrderedTaskQueue } from "../../../platform/orderedTaskQueue.ts";
import type { ProjectState } from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { timelineTotalDuration } from "../timeline/tracks/timelineLength.ts";
import {
	buildCompositorStack,
	type StackOptions,
} from "./buildCompositorStack.ts";
import { buildEditDecisionList } from "./buildEditDecisionList.ts";
import type { ItemFiles } from "./itemFiles.ts";
import { stackChanges } from "./stackChanges.ts";

export type SyncedEngine = Pick<
	CompositorController,
	| "compositorOpenEdl"
	| "compositorSetCanvasSize"
	| "compositorSetTotalDuration"
	| "compositorSetClipFaceBlur"
	| "compositorSetClipAudioVolume"
	| "compositorSetSteadying"
	| "compositorStackMutate"
>;

/** Texts and looks that are not on the device hold up the picture for so long. */
const patienceMs = 700;

/** Keeps the media engine in step with the open project. */
export class EngineSync {
	/** What is left out of the stack for the moment. */
	options: StackOptions = {};

	readonly #timelineSyncs = new OrderedTaskQueue();
	/** How many syncs of the main track are still to come. */
	#comingTimelines = 0;
	#isStackSyncScheduled = false;
	#holds = 0;
	#isClosed = false;
	/** What the engine has, to send nothing twice. */
	#sentEdl = "";
	#sentClips = "";
	#sentVersions: ReadonlyMap<string, number> = new Map();
	#sentFaceBlur = new Map<string, unknown>();
	#sentSteadying = new Map<string, unknown>();
	#sentTracks: readonly StackTrack[] = [];
	#sentCanvas = "";
	#sentDuration = 0;

	constructor(
		private readonly engine: SyncedEngine,
		private readonly files: ItemFiles,
		private readonly project: () => ProjectState,
	) {}

	/** Sends what lies over the main track, once for all changes of a moment. */
	scheduleStackSync(): void {
		if (this.#isStackSyncScheduled) return;
		this.#isStackSyncScheduled = true;
		queueMicrotask(() => {
			this.#isStackSyncScheduled = false;
			if (!this.#isMediaComing) this.syncCompositorStack();
		});
	}

	/** Other media of a clip come with all that is meant for them, such as their crop. */
	get #isMediaComing(): boolean {
		const isOther = ({ clipId, activeVersion }: TimelineItem) =>
			(this.#sentVersions.get(clipId) ?? activeVersion) !== activeVersion;
		return this.#comingTimelines > 0 && this.project().videoClips.some(isOther);
	}

	syncCompositorStack(): void {
		if (this.#holds || this.#isClosed) return;
		const project = this.project();
		const total = timelineTotalDuration(project);
		if (total !== this.#sentDuration) {
			this.#sentDuration = total;
			this.engine.compositorSetTotalDuration(total);
		}
		this.#sendCanvasSize(project);
		this.#sendFaceBlur(project);
		const tracks = buildCompositorStack(project, this.files, this.options);
		for (const change of stackChanges(this.#sentTracks, tracks))
			this.engine.compositorStackMutate(change);
		this.#sentTracks = tracks;
	}

	/** Sends the whole project, or another main track; resolves when the engine shows it. */
	scheduleTimelineSync(shown?: ProjectState): Promise<void> {
		return this.#enqueue(async () => {
			if (shown) await this.files.load(shown);
			else await this.#loadFiles();
			await this.#sendTimeline(shown);
		});
	}

	#enqueue(send: () => Promise<void>): Promise<void> {
		this.#comingTimelines++;
		return this.#timelineSyncs.enqueueSerialTask(async () => {
			try {
				await send();
			} catch (error) {
				this.#sentEdl = "";
				logError("EditorTimeline: error in _executeTimelineChanged", error);
			} finally {
				this.#comingTimelines--;
			}
		});
	}

	/** What takes longer joins the picture later, so that the rest is seen at once. */
	async #loadFiles(): Promise<void> {
		const loading = this.files.load(this.project()).then(() => "loaded");
		const patience = new Promise((resolve) => setTimeout(resolve, patienceMs));
		if (await Promise.race([loading, patience])) return;
		loading.then(
			() => this.#enqueue(() => this.#sendTimeline()),
			() => {},
		);
	}

	/** The names of texts and looks that can't be read now; the picture lacks them. */
	findUnreadable(): Promise<string[]> {
		return this.files.findUnreadable(this.project());
	}

	/** Lets the sound of a main clip follow a finger; the next sync tells how it stays. */
	touchClipVolume(clipId: string, percent: number): void {
		const { videoClips } = this.project();
		const index = videoClips.findIndex((clip) => clip.clipId === clipId);
		if (index < 0 || this.#holds || this.#isClosed) return;
		this.#sentEdl = "";
		this.engine.compositorSetClipAudioVolume(index, percent);
	}

	/** How calmly a clip moves, from 0 to 100; undefined while it moves as it was filmed. */
	steadinessOf(item: TimelineItem): number | undefined {
		return this.files.steadying(item)?.strength;
	}

	/** Lets the calmness of a steady clip follow a finger; without a value it ends that. */
	touchSteadiness(item: TimelineItem, strength?: number): void {
		const steadying = this.files.steadying(item);
		if (!steadying || this.#isClosed) return;
		this.engine.compositorSetSteadying(this.files.mediaPath(item), {
			...steadying,
			strength: strength ?? steadying.strength,
		});
	}

	/** Leaves the engine alone until the returned function is called. */
	hold(): () => Promise<void> {
		this.#holds++;
		return () => {
			this.#holds--;
			return this.scheduleTimelineSync();
		};
	}

	close(): void {
		this.#isClosed = true;
	}

	async #sendTimeline(project = this.project()): Promise<void> {
		if (this.#holds || this.#isClosed) return;
		const shown = withOverlayAsClip(project, this.options.isolatedId);
		const edl = buildEditDecisionList(shown, this.files);
		const edlText = JSON.stringify(edl);
		this.#sendSteadying(project);
		const opened =
			edlText === this.#sentEdl
				? undefined
				: this.engine.compositorOpenEdl(edl);
		this.#sentEdl = edlText;
		this.#sentClips = clipsOf(shown);
		this.#sentVersions = new Map(
			shown.videoClips.map((clip) => [clip.clipId, clip.activeVersion]),
		);
		this.syncCompositorStack();
		await opened;
	}

	#sendCanvasSize({ canvasWidth = 0, canvasHeight = 0 }: ProjectState): void {
		const width = Math.round(canvasWidth);
		const height = Math.round(canvasHeight);
		const size = `${width}x${height}`;
		if (!width || !height || size === this.#sentCanvas) return;
		this.#sentCanvas = size;
		this.engine.compositorSetCanvasSize(width, height);
	}

	#sendSteadying({ videoClips, videoOverlayClips }: ProjectState): void {
		for (const item of [...videoClips, ...videoOverlayClips]) {
			const steadying = this.files.steadying(item);
			if (!steadying) continue;
			// Another version of the clip lies elsewhere.
			const path = this.files.mediaPath(item);
			if (this.#sentSteadying.get(path) === steadying) continue;
			this.#sentSteadying.set(path, steadying);
			this.engine.compositorSetSteadying(path, steadying);
		}
	}

	/** The engine knows the clips by their places, as it got them last. */
	#sendFaceBlur(project: ProjectState): void {
		const shown = withOverlayAsClip(project, this.options.isolatedId);
		if (this.#sentClips !== clipsOf(shown)) return;
		for (const [index, clip] of shown.videoClips.entries()) {
			const blur = this.files.faceBlur(clip);
			if (this.#sentFaceBlur.get(clip.clipId) === blur) continue;
			this.#sentFaceBlur.set(clip.clipId, blur);
			this.engine.compositorSetClipFaceBlur(index, blur);
		}
	}
}

/** The engine shows only clips of the main track alone, so an overlay joins them for that. */
function withOverlayAsClip(
	project: ProjectState,
	id: string | undefined,
): ProjectState {
	const overlay = project.videoOverlayClips.find(({ clipId }) => clipId === id);
	if (!overlay) return project;
	const clip = overlay.isVideoOverlay
		? overlay
		: { ...overlay, isImage: true, imageSourcePath: overlay.mediaOverlayPath };
	return { ...project, videoClips: [...project.videoClips, clip] };
}

const clipsOf = ({ videoClips }: ProjectState) =>
	videoClips.map(({ clipId }) => clipId).join(" ");
