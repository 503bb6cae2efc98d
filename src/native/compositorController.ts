import type { EncodingSettings } from "../../engine/export/encodingSettings.ts";
import type { ShownProject } from "../../engine/project/shownProject.ts";
import { changeStack } from "../../engine/project/stackMutation.ts";
import type { Edl } from "../../engine/protocol/edl.ts";
import type { FaceBlur } from "../../engine/protocol/faceBlur.ts";
import type { EngineFiles } from "../../engine/protocol/files.ts";
import type { MediaInfo } from "../../engine/protocol/mediaInfo.ts";
import type { StackMutation, StackTrack } from "../../engine/protocol/stack.ts";
import type { Standing } from "../../engine/protocol/standing.ts";
import type { Film } from "../../engine/render/pictureOfFilm.ts";
import type { Steadying } from "../../engine/steady/steadyViews.ts";
import type { Remote } from "../../engine/worker/calls.ts";
import type { Engine, ProjectChange } from "../../engine/worker/engine.ts";
import type { EngineHost } from "../../engine/worker/engineHost.ts";
import type {
	EngineState,
	EngineStatus,
} from "../../engine/worker/engineStatus.ts";
import {
	EngineEndedError,
	EngineWorker,
} from "../../engine/worker/engineWorker.ts";
import { logError } from "../platform/log/appLog.ts";
import { ValueNotifier } from "../platform/notifier.ts";
import { EngineCanvas } from "./engineCanvas.ts";
import { EngineNotes } from "./engineNotes.ts";
import { SoundOutput } from "./soundOutput.ts";

export type CompositorState = EngineState;
type CompositorMediaInfo = NonNullable<EngineStatus["media"]>;

/** An export that is cancelled has ended within this time, or its engine is ended. */
const longestEndMs = 2000;

/** Changes to one of many things, which their first value names. */
const hasSubjects: ReadonlySet<ProjectChange> = new Set([
	"setClipVolume",
	"setClipFaceBlur",
	"setSteadying",
]);

/** For calls whose answer nobody needs: the engine after one that ends is told all of it again. */
function tell(answer: Promise<unknown>): void {
	answer.catch((error) => {
		const hasEnded = error instanceof EngineEndedError;
		if (!hasEnded && error.name !== "AbortError") throw error;
	});
}

/**
 * The app's handle on the media engine. Calls are messages that the engine answers in
 * order; what the app reads at once (state, position, media info) is kept here.
 */
export class CompositorController {
	readonly state = new ValueNotifier<CompositorState>("idle");
	/** The playhead in seconds. */
	readonly position = new ValueNotifier(0);
	/** When the film had come there, in seconds since 1970. */
	positionAtSec = 0;
	readonly mediaInfo = new ValueNotifier<CompositorMediaInfo | undefined>(
		undefined,
	);
	/** From 0 to 1. */
	readonly exportProgress = new ValueNotifier(0);
	readonly #picture = new EngineCanvas((canvas) => this.#attach(canvas));
	/** The preview; undefined until the engine runs. */
	readonly canvas = this.#picture.element;

	readonly #worker: EngineWorker<Engine>;
	readonly #notes = new EngineNotes();
	#sound?: SoundOutput;
	#connecting?: Promise<void>;
	#tracks: readonly StackTrack[] = [];
	#export?: { isOver: boolean };
	/** Calls whose answer will carry a newer status than any report until then. */
	#unanswered = 0;

	constructor(
		files: EngineFiles,
		private readonly fallbackFonts: readonly string[] = [],
	) {
		const host: EngineHost = {
			report: (status) => {
				if (!this.#unanswered) this.#take(status);
			},
			canvasLost: () => this.#picture.fail(new Error("The canvas is lost.")),
		};
		this.#worker = new EngineWorker<Engine>(
			() =>
				new Worker(new URL("../../engine/worker/main.ts", import.meta.url), {
					type: "module",
					name: "media engine",
				}),
			files,
			{ host, onFailure: (reason) => this.#fail(reason) },
		);
	}

	/** The first call starts it. One that takes the place of another goes on where that was. */
	get #engine(): Remote<Engine> {
		const isNew = !this.#worker.isRunning;
		const { calls } = this.#worker;
		if (!isNew) return calls;
		tell(calls.change("setFallbackFonts", this.fallbackFonts));
		const { value: position } = this.position;
		this.#notes.tellAgain();
		if (this.mediaInfo.value) this.compositorSeek(position).catch(() => {});
		return calls;
	}

	/** Starts the engine ahead of the first film. */
	prepare(): void {
		void this.#engine;
	}

	/** After a failure it may be called again. */
	async initialize(): Promise<void> {
		if (!this.#sound) {
			this.#sound = new SoundOutput({
				clock: (offset) => tell(this.#engine.setSoundClock(offset)),
				connect: (port) => this.#engine.connectSound(port),
			});
			document.addEventListener("visibilitychange", this.#onVisibility);
		}
		this.#picture.start();
		await this.#connectSound();
	}

	async #connectSound(): Promise<void> {
		this.#connecting ??= this.#sound?.open();
		try {
			await this.#connecting;
		} catch (error) {
			this.#connecting = undefined;
			throw error;
		}
	}

	async #attach(canvas: OffscreenCanvas): Promise<void> {
		const attached = this.#engine.attachCanvas(canvas);
		this.#connectSound().catch(() => {});
		await attached;
	}

	#fail(reason: Error): void {
		this.#sound?.stop();
		this.#connecting = undefined;
		this.#picture.fail(reason);
	}

	/**
	 * A page in the background shows no pictures, so its sound must not go on alone; and
	 * phones end apps in the background that hold much memory.
	 */
	#onVisibility = async (): Promise<void> => {
		if (!document.hidden || !this.#worker.isRunning) return;
		if (this.state.value === "playing") await this.compositorPause();
		await this.#engine.rest();
	};

	get isCompositorReady(): boolean {
		return this.canvas.value !== undefined;
	}

	requireCompositor(): void {
		if (!this.isCompositorReady)
			throw new Error(
				"CompositorController not initialized. Call initialize() first.",
			);
	}

	async compositorOpenEdl(edl: Edl): Promise<void> {
		await this.#ask(() => {
			this.#notes.add("opened", () => this.#engine.openEdl(edl));
			return this.#engine.openEdl(edl);
		});
	}

	async closeCompositorSession(): Promise<void> {
		if (!this.isCompositorReady) return;
		this.#sound?.stop();
		this.#notes.closeProject();
		this.mediaInfo.value = undefined;
		this.position.value = 0;
		await this.#ask(() => this.#engine.close());
	}

	/** Call it straight from a tap, or the browser may keep the sound off. */
	async compositorPlay(): Promise<void> {
		await this.#ask(() => {
			this.#sound?.start();
			return this.#engine.play();
		});
	}

	async compositorPause(): Promise<void> {
		this.#sound?.stop();
		await this.#ask(() => this.#engine.pause());
	}

	/** Done once the picture, or that of a newer seek, is shown. */
	async compositorSeek(seconds: number): Promise<void> {
		await this.#ask(() => {
			const { duration = 0 } = this.mediaInfo.value ?? {};
			this.position.value = Math.min(Math.max(0, seconds), duration);
			return this.#engine.seek(seconds);
		});
	}

	/** Shows one clip of the main track alone, whole, as it stands in the film. */
	async compositorIsolateClip(
		clipIndex: number,
		standing?: Standing,
	): Promise<void> {
		await this.#ask(() => this.#engine.isolateClip(clipIndex, standing));
	}

	async compositorRestoreComposite(): Promise<void> {
		await this.#ask(() => this.#engine.restoreComposite());
	}

	/** The preview has at most as many pixels as this; 0 × 0 rests it. */
	compositorSetPreviewSize(width: number, height: number): void {
		this.requireCompositor();
		const set = () => this.#engine.setPreviewSize(width, height);
		this.#notes.add("setPreviewSize", set, false);
		tell(set());
	}

	/** The project's canvas in whole pixels. */
	compositorSetCanvasSize(width: number, height: number): void {
		this.#change("setCanvasSize", width, height);
	}

	compositorSetTotalDuration(seconds: number): void {
		this.#change("setTotalDuration", seconds);
	}

	/** 0 silences the preview, 1 restores it. */
	compositorSetVolume(volume: number): void {
		this.requireCompositor();
		this.#sound?.setVolume(volume);
	}

	/** Percent. */
	compositorSetClipAudioVolume(clipIndex: number, volume: number): void {
		this.#change("setClipVolume", clipIndex, volume);
	}

	compositorSetClipFaceBlur(clipIndex: number, blur?: FaceBlur): void {
		this.#change("setClipFaceBlur", clipIndex, blur);
	}

	/** Lets the film at a path stand still, wherever it is shown; or as it was filmed. */
	compositorSetSteadying(path: string, steadying?: Steadying): void {
		this.#change("setSteadying", path, steadying);
	}

	/** Draws the isolated clip with a shader, until it is no longer isolated. */
	compositorStyleIsolatedClip(shader?: string): void {
		this.#change("styleAlone", shader);
	}

	compositorStackMutate(change: StackMutation): void {
		this.#tracks = changeStack(this.#tracks, change);
		this.#change("changeStack", change);
	}

	/**
	 * What a media file holds; rejects with the reason when it cannot be used. On the way,
	 * `onSight` gets a picture that stands for the beginning of a video.
	 */
	compositorProbe(
		path: string,
		onSight?: (picture: ImageBitmap) => void,
		mostPixels?: number,
	): Promise<MediaInfo> {
		return onSight
			? this.#engine.probe(path, onSight, mostPixels)
			: this.#engine.probe(path);
	}

	/** One upright picture of a media file, beside what is open. */
	pictureAt(
		path: string,
		sourceSec: number,
		mostPixels = 1280 * 720,
	): Promise<ImageBitmap> {
		return this.#engine.pictureAt(path, sourceSec, mostPixels);
	}

	/** One picture of any film, as it is edited, beside what is open: the first unless `atSec` is given. */
	pictureOf(film: Film, atSec?: number): Promise<ImageBitmap> {
		return this.#engine.pictureOfFilm(film, 1280 * 720, atSec);
	}

	/**
	 * Saves the open project as one film; rejects with the reason unless all of it is
	 * there. `exportProgress` tells how far it is. When the browser fails or stands still for
	 * so long, it begins anew and more carefully.
	 */
	async startCompositorExport(
		settings: EncodingSettings,
		patienceSec = 60,
	): Promise<void> {
		this.requireCompositor();
		this.#sound?.stop();
		this.exportProgress.value = 0;
		const run = { isOver: false };
		this.#export = run;
		try {
			await this.#save(settings, patienceSec, (engine, settings) =>
				engine.startExport(settings),
			);
		} finally {
			run.isOver = true;
		}
	}

	/** Saves any film, as it is edited, beside what is open; rejects unless all of it is there. */
	async saveFilm(
		film: Film,
		settings: EncodingSettings,
		{
			signal,
			onProgress,
		}: { signal: AbortSignal; onProgress: (fraction: number) => void },
	): Promise<void> {
		await this.#save(settings, 60, (engine, settings) =>
			engine.saveFilm(film, settings, onProgress, signal),
		);
	}

	async #save(
		settings: EncodingSettings,
		patienceSec: number,
		save: (
			engine: Remote<Engine>,
			settings: EncodingSettings,
		) => Promise<unknown>,
	): Promise<void> {
		const attempt = (patienceSec: number, settings: EncodingSettings) => {
			// One that takes the place of another knows the film before it saves it.
			const engine = this.#engine;
			return this.#worker.watch(patienceSec, () => save(engine, settings));
		};
		await attempt(patienceSec, settings).catch((error) => {
			// Another try would end in the same way.
			if ("problem" in error || error.name === "AbortError") throw error;
			logError("The export begins anew", error);
			return attempt(2 * patienceSec, { ...settings, isCareful: true });
		});
	}

	/** The running export then rejects with an `AbortError`, also when the engine stands still. */
	cancelCompositorExport(): void {
		const run = this.#export;
		this.#engine.cancelExport().catch(() => {});
		setTimeout(() => {
			if (run && !run.isOver)
				this.#worker.fail(new DOMException("Cancelled", "AbortError"));
		}, longestEndMs);
	}

	#change<Change extends ProjectChange>(
		change: Change,
		...args: Parameters<ShownProject[Change]>
	): void {
		this.requireCompositor();
		const [subject] = args;
		const key = hasSubjects.has(change) ? `${change} ${subject}` : change;
		this.#notes.add(key, () =>
			change === "changeStack"
				? this.#engine.change(change, { op: "set_all", tracks: this.#tracks })
				: this.#engine.change(change, ...args),
		);
		tell(this.#engine.change(change, ...args));
	}

	/** Asks at once, and takes over how the engine is afterwards. */
	async #ask(question: () => Promise<EngineStatus>): Promise<void> {
		this.requireCompositor();
		this.#unanswered++;
		try {
			const status = await question();
			if (this.#unanswered === 1) this.#take(status);
		} catch (error) {
			this.state.value = "error";
			throw error;
		} finally {
			this.#unanswered--;
		}
	}

	#take(status: EngineStatus): void {
		this.positionAtSec = status.positionAtSec;
		this.position.value = status.position;
		this.exportProgress.value = status.exportProgress;
		const { media } = status;
		const known = this.mediaInfo.value;
		if (
			media &&
			(media.width !== known?.width ||
				media.height !== known.height ||
				media.duration !== known.duration)
		)
			this.mediaInfo.value = media;
		this.state.value = status.state;
	}
}
