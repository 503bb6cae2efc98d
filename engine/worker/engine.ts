import { SoundMixer } from "../audio/soundMixer.ts";
import type { EncodingSettings } from "../export/encodingSettings.ts";
import { exportProject } from "../export/exportProject.ts";
import { requirePicture } from "../media/film/requirePicture.ts";
import type { Picture } from "../media/media.ts";
import { MediaPool } from "../media/mediaPool.ts";
import { openMedia } from "../media/openMedia.ts";
import { pictureBitmap } from "../media/pictureBitmap.ts";
import { Player } from "../playback/player.ts";
import { Preview } from "../playback/preview.ts";
import { SoundFeed } from "../playback/soundFeed.ts";
import { ShownProject } from "../project/shownProject.ts";
import type { Edl } from "../protocol/edl.ts";
import type { EngineFiles } from "../protocol/files.ts";
import type { MediaInfo } from "../protocol/mediaInfo.ts";
import type { Standing } from "../protocol/standing.ts";
import {
	type Film,
	pictureOfFilm,
	projectOf,
} from "../render/pictureOfFilm.ts";
import { viewAt } from "../steady/steadyViews.ts";
import type { EngineHost } from "./engineHost.ts";
import type { EngineState, EngineStatus } from "./engineStatus.ts";

/** The changes to the project that the page may ask for by name. */
export type ProjectChange =
	| "changeStack"
	| "setCanvasSize"
	| "setClipFaceBlur"
	| "setClipVolume"
	| "setFallbackFonts"
	| "setSteadying"
	| "styleAlone"
	| "setTotalDuration";

/**
 * The media engine, as the page calls it. Calls that move the playhead or open
 * something are answered with the status after them.
 */
export class Engine {
	#project = new ShownProject();
	#pool: MediaPool;
	#sound: SoundFeed;
	#mixer: SoundMixer;
	#player: Player;
	#preview?: Preview;
	#previewSize = { width: 0, height: 0 };
	#state: EngineState = "idle";
	/** Counts the openings, so that a slow one cannot replace a newer one. */
	#openings = 0;
	/** Ends when the sizes of all clips are known. */
	#measuring = Promise.resolve();
	#refreshing = false;
	#exporting?: AbortController;
	#exportProgress = 0;

	constructor(
		private files: EngineFiles,
		private page: EngineHost,
	) {
		this.#pool = new MediaPool(files);
		this.#mixer = new SoundMixer(this.#pool.open);
		this.#sound = new SoundFeed(this.#mixer);
		this.#player = new Player(
			{
				duration: () => this.#project.shown.durationSec,
				show: (timeSec) => this.#show(timeSec),
				moved: () => this.#moved(),
			},
			this.#sound,
		);
	}

	/** From now on the picture is shown there; rejects while nothing can be drawn. */
	attachCanvas(canvas: OffscreenCanvas): void {
		this.#preview = new Preview(
			canvas,
			this.#pool,
			(path) => this.files.open(path),
			() => this.#refresh(),
			() => void this.page.canvasLost(),
		);
		this.#preview.setLimit(this.#previewSize);
		this.#refresh();
	}

	/** `port` leads to the sound thread. */
	connectSound(port: MessagePort): void {
		this.#sound.connect(port);
	}

	/** The sound's clock minus the wall clock; undefined while no sound is heard. */
	setSoundClock(offset: number | undefined): void {
		const wasRunning = this.#sound.isRunning;
		this.#sound.setClock(offset);
		if (this.#sound.isRunning !== wasRunning) this.#player.soundChanged();
	}

	/** Shows an edited timeline; clips that cannot be read stay black. */
	async openEdl(edl: Edl): Promise<EngineStatus> {
		this.#openings++;
		this.#project.open(edl);
		this.#opened();
		this.#pool.keepOnly(this.#project.paths);
		this.#pool.retry();
		this.#measuring = this.#measure(edl);
		if (this.#project.isAlone) await this.#measuring;
		return this.#status();
	}

	/** Opens one file after the other, so that what is seen now needn't wait for hundreds. */
	async #measure({ clips }: Edl): Promise<void> {
		const opening = this.#openings;
		const media = new Map<string, MediaInfo>();
		for (const path of new Set(clips.map((clip) => clip.path))) {
			const open = await this.#pool.open(path).catch(() => undefined);
			if (opening !== this.#openings) return;
			if (open) media.set(path, open.info);
		}
		if (this.#project.setMedia(media)) this.#refresh();
	}

	close(): EngineStatus {
		this.cancelExport();
		this.#openings++;
		this.#player.pause();
		this.#project.close();
		void this.#player.seek(0);
		this.#pool.close();
		this.#mixer.rest();
		void this.#preview?.rest(true);
		this.#state = "idle";
		return this.#status();
	}

	/** The app is out of sight: gives memory back until something is shown again. */
	rest(): void {
		if (this.#player.isPlaying) return;
		this.#pool.rest();
		this.#mixer.rest();
		void this.#preview?.rest();
	}

	play(): EngineStatus {
		if (this.#state === "ready" || this.#state === "paused") {
			this.#state = "paused";
			this.#player.play();
		}
		return this.#status();
	}

	pause(): EngineStatus {
		this.#player.pause();
		this.#refresh();
		return this.#status();
	}

	/** Answered once the picture, or that of a newer seek, is shown. */
	async seek(timeSec: number): Promise<EngineStatus> {
		await this.#player.seek(timeSec);
		return this.#status();
	}

	async isolateClip(index: number, standing?: Standing): Promise<EngineStatus> {
		await this.#measuring;
		this.#jump((timeSec) => this.#project.isolate(index, timeSec, standing));
		return this.#status();
	}

	restoreComposite(): EngineStatus {
		this.#jump((timeSec) => this.#project.restoreComposite(timeSec));
		return this.#status();
	}

	change(change: ProjectChange, ...args: unknown[]): void {
		const project = this.#project as unknown as Record<
			ProjectChange,
			(...args: unknown[]) => void
		>;
		project[change](...args);
		this.#changed();
	}

	setPreviewSize(width: number, height: number): void {
		this.#previewSize = { width, height };
		this.#preview?.setLimit(this.#previewSize);
		this.#refresh();
	}

	/** What a file holds; `onSight` gets a picture of a video that stands for its beginning. */
	async probe(
		path: string,
		onSight?: (picture: ImageBitmap) => void,
		mostPixels?: number,
	): Promise<MediaInfo> {
		const media = await openMedia(await this.files.open(path), "once");
		const show = (picture: Picture) => {
			onSight?.(pictureBitmap(picture, mostPixels));
			picture.close();
		};
		try {
			await requirePicture(media, onSight && show);
			return media.info;
		} finally {
			media.close();
		}
	}

	/** One picture of any file as films show it, beside what is open. */
	async pictureAt(
		path: string,
		sourceSec: number,
		mostPixels: number,
	): Promise<ImageBitmap> {
		const media = await openMedia(await this.files.open(path), "once");
		const pictures = media.pictures();
		try {
			const picture = await pictures?.frameAt(sourceSec);
			if (!picture) throw new Error("The file has no picture.");
			const steady = this.#project.whole.steady.get(path);
			const view = steady && viewAt(steady, picture.timeSec);
			const bitmap = pictureBitmap(picture, mostPixels, view);
			picture.close();
			return bitmap;
		} finally {
			pictures?.close();
			media.close();
		}
	}

	/** One picture of any film, as it is edited, beside what is open: the first unless `atSec` is given. */
	pictureOfFilm(
		film: Film,
		mostPixels: number,
		atSec?: number,
	): Promise<ImageBitmap> {
		const { fallbackFonts } = this.#project.whole;
		return pictureOfFilm(film, atSec, fallbackFonts, mostPixels, this.files);
	}

	/** Saves any film, beside what is open; rejects with the reason unless all of it is there. */
	saveFilm(
		film: Film,
		settings: EncodingSettings,
		onProgress: (fraction: number) => void,
		signal: AbortSignal,
	): Promise<void> {
		const project = projectOf(film, this.#project.whole.fallbackFonts);
		return exportProject(project, settings, this.files, onProgress, signal);
	}

	/** Saves the project as one film; rejects with the reason unless all of it is there. */
	async startExport(settings: EncodingSettings): Promise<EngineStatus> {
		this.cancelExport();
		this.#player.pause();
		const exporting = new AbortController();
		this.#exporting = exporting;
		const progress = (fraction: number) => {
			this.#exportProgress = fraction;
			void this.page.report(this.#status());
		};
		progress(0);
		try {
			await this.#measuring;
			await exportProject(
				this.#project.whole,
				settings,
				this.files,
				progress,
				exporting.signal,
			);
		} finally {
			if (this.#exporting === exporting) this.#exporting = undefined;
			void this.page.report(this.#status());
		}
		return this.#status();
	}

	cancelExport(): void {
		this.#exporting?.abort();
	}

	#moved(): void {
		void this.page.report(this.#status());
		this.#preview?.prepare(this.#project.shown, this.#player.positionSec);
		this.#refresh();
	}

	#opened(): void {
		this.#state = "ready";
		this.#changed();
	}

	#changed(): void {
		if (this.#mixer.setProject(this.#project.shown)) this.#sound.refresh();
		this.#refresh();
	}

	#jump(move: (timeSec: number) => number): void {
		const timeSec = move(this.#player.positionSec);
		this.#mixer.setProject(this.#project.shown);
		void this.#player.seek(timeSec);
	}

	/** Draws once for all changes that arrive together. */
	#refresh(): void {
		if (this.#refreshing || this.#player.isPlaying) return;
		this.#refreshing = true;
		requestAnimationFrame(() => {
			this.#refreshing = false;
			void this.#show(this.#player.positionSec);
		});
	}

	async #show(timeSec: number): Promise<void> {
		const { isPlaying } = this.#player;
		await this.#preview?.show(this.#project.shown, timeSec, isPlaying);
	}

	#status(): EngineStatus {
		const { canvas, durationSec } = this.#project.shown;
		const media = { ...canvas, duration: durationSec };
		return {
			state: this.#exporting
				? "exporting"
				: this.#player.isPlaying
					? "playing"
					: this.#state,
			position: this.#player.positionSec,
			positionAtSec: this.#player.positionAtSec,
			...(media.width && media.height && media.duration && { media }),
			exportProgress: this.#exportProgress,
		};
	}
}
