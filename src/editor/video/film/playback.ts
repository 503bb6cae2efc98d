import type { CompositorController } from "../../../native/compositorController.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../project/timelineItem.ts";

export type PlayingEngine = Pick<
	CompositorController,
	| "state"
	| "position"
	| "compositorPlay"
	| "compositorPause"
	| "compositorSeek"
	| "compositorSetVolume"
>;

interface PlayedRange {
	startSec: number;
	endSec: number;
	loops: boolean;
}

/**
 * Where the playhead stands and whether it runs. While it runs the engine moves it, and
 * the engine follows its sound; otherwise whoever seeks does.
 */
export class Playback {
	/** Seconds on the timeline. It changes with every frame: keep it out of React state. */
	readonly playhead = new ValueNotifier(0);
	readonly isPlaying = new ValueNotifier(false);

	/** The clip that the engine shows alone, whose start is then its time 0. */
	#alone?: () => TimelineItem;
	#range?: PlayedRange;
	/** Where the playhead was before the first of several previews. */
	#returnSec?: number;
	/** The same before the one that runs. */
	#leftSec = 0;
	readonly #endings: (() => void)[];

	constructor(
		private readonly engine: PlayingEngine,
		private readonly durationSec: () => number,
	) {
		this.#endings = [
			engine.position.listen(() => this.#follow()),
			engine.state.listen(() => this.#hear()),
		];
	}

	/** Where the user has put the playhead, which a preview moves only for a while. */
	get chosenSec(): number {
		const isPreview = this.#range && this.isPlaying.value;
		return isPreview ? this.#leftSec : this.playhead.value;
	}

	/** Call it straight from a tap, or the browser may keep the sound off. */
	async play({ loops = false } = {}): Promise<void> {
		this.#range = loops
			? { startSec: 0, endSec: Number.POSITIVE_INFINITY, loops }
			: undefined;
		this.#returnSec = undefined;
		await this.#start();
	}

	async pause(): Promise<void> {
		const wasPlaying = this.isPlaying.value;
		const heardSec = this.playhead.value;
		this.#range = undefined;
		this.isPlaying.value = false;
		await this.engine.compositorPause();
		// Until the engine knew, the picture went on: the next cut belongs where that stands.
		if (wasPlaying && !this.isPlaying.value && this.playhead.value === heardSec)
			this.#standAtPicture();
	}

	/** Done once the picture, or that of a newer seek, is shown. */
	async seek(timeSec: number): Promise<void> {
		const { startSec, endSec } = this.#shown;
		const time = Math.min(Math.max(startSec, timeSec), endSec);
		this.playhead.value = time;
		await this.engine.compositorSeek(time - startSec);
	}

	/** The user goes there: no trial that ends brings them back to where they came from. */
	async goTo(timeSec: number): Promise<void> {
		this.#returnSec = undefined;
		await this.seek(timeSec);
	}

	/**
	 * Plays a part of the timeline for something on trial: once, or again and again. The
	 * playhead then returns to where it was before the first trial.
	 */
	async playPreviewRange(
		startSec: number,
		lengthSec: number,
		{ loops = false } = {},
	): Promise<void> {
		const endSec = Math.min(startSec + lengthSec, this.#shown.endSec);
		if (endSec <= startSec) return;
		this.#returnSec ??= this.playhead.value;
		this.#leftSec = this.chosenSec;
		this.#range = { startSec, endSec, loops };
		void this.seek(startSec);
		await this.#start();
	}

	/** Ends a trial; the playhead stays unless it should return. */
	async stopPreviewPlayback({ restorePlayhead = false } = {}): Promise<void> {
		if (this.#range) await this.pause();
		// Another one has begun meanwhile, and returns there at its end.
		if (this.#range) return;
		const returnSec = this.#returnSec;
		if (!restorePlayhead || returnSec === undefined) return;
		this.#returnSec = undefined;
		await this.seek(returnSec);
	}

	/** Tells that the engine shows one clip alone, as it is now, or the whole timeline again. */
	async showAlone(clip: (() => TimelineItem) | undefined): Promise<void> {
		this.#alone = clip;
		await this.seek(this.playhead.value);
	}

	close(): void {
		for (const end of this.#endings) end();
		this.isPlaying.value = false;
	}

	get #shown(): { startSec: number; endSec: number } {
		const clip = this.#alone?.();
		return clip
			? { startSec: clip.startSec, endSec: itemEndSec(clip) }
			: { startSec: 0, endSec: this.durationSec() };
	}

	async #start(): Promise<void> {
		this.isPlaying.value = true;
		try {
			await this.engine.compositorPlay();
		} catch (error) {
			this.isPlaying.value = false;
			throw error;
		}
	}

	#standAtPicture(): void {
		const { startSec, endSec } = this.#shown;
		const time = startSec + this.engine.position.value;
		this.playhead.value = Math.min(time, endSec);
	}

	#follow(): void {
		if (!this.isPlaying.value || this.engine.state.value !== "playing") return;
		const shown = this.#shown;
		const time = this.engine.position.value + shown.startSec;
		const range = this.#range;
		if (!range || time < range.endSec) {
			this.playhead.value = Math.min(time, shown.endSec);
		} else if (range.loops) void this.seek(range.startSec);
		else void this.stopPreviewPlayback({ restorePlayhead: true });
	}

	/** The engine stops by itself at its end. */
	#hear(): void {
		if (this.engine.state.value === "playing" || !this.isPlaying.value) return;
		const range = this.#range;
		if (range?.loops) {
			void this.seek(range.startSec);
			void this.#start();
		} else this.isPlaying.value = false;
	}
}
