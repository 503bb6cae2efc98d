import type {
	PhotoEngine,
	PhotoEngineHost,
} from "../../engine/photo/photoEngine.ts";
import {
	EngineEndedError,
	EngineWorker,
	type EngineWorkerOptions,
} from "../../engine/worker/engineWorker.ts";
import { logError } from "../platform/log/appLog.ts";
import { Notifier, ValueNotifier } from "../platform/notifier.ts";
import { appFiles } from "./appFiles.ts";

/** Works out full sizes, which takes long: the picture never waits for them. */
export const startPhotoEngine = (options: EngineWorkerOptions = {}) =>
	new EngineWorker<PhotoEngine>(
		() =>
			new Worker(new URL("../../engine/photo/main.ts", import.meta.url), {
				type: "module",
				name: "photo engine",
			}),
		appFiles,
		options,
	);

/** The graphics side of a browser has started again within this time. */
const longestWaitMs = 4000;

/** The engine that shows one open photo; `end` gives all of its memory back. */
export class PhotoPreview {
	/** It is one element. After a failure of the graphics side another one takes its place. */
	readonly canvas = new ValueNotifier<HTMLCanvasElement | undefined>(undefined);
	/** The engine has a new canvas, or is a new one, and has forgotten all photos. */
	readonly restarted = new Notifier();
	/** Why the browser draws no pictures any more; undefined while it does. */
	readonly pictureError = new ValueNotifier<unknown>(undefined);

	readonly #host: PhotoEngineHost = {
		canvasLost: () => void this.#startAgain(),
	};
	readonly #worker = startPhotoEngine({
		host: this.#host,
		onFailure: (reason) => {
			logError("The photo engine has failed", reason);
			void this.#startAgain();
		},
	});
	#limit?: [width: number, height: number];
	/** The project whose photo is being read before it is opened. */
	folderAhead?: string;

	constructor() {
		void this.#attachCanvas();
	}

	get calls() {
		return this.#worker.calls;
	}

	/** How many pixels a photo may take up on the screen. */
	setLimit(width: number, height: number): void {
		this.#limit = [width, height];
		void this.calls.setLimit(width, height).catch(() => {});
	}

	async #attachCanvas(waitMs = 250): Promise<void> {
		const canvas = document.createElement("canvas");
		this.canvas.value = canvas;
		try {
			await this.calls.setCanvas(canvas.transferControlToOffscreen());
			this.pictureError.value = undefined;
		} catch (error) {
			if (error instanceof EngineEndedError) return;
			logError("The photo can't be drawn", error);
			// The graphics side may need a moment to start again.
			if (waitMs > longestWaitMs) {
				this.pictureError.value = error;
				return;
			}
			await new Promise((done) => setTimeout(done, waitMs));
			await this.#attachCanvas(2 * waitMs);
		}
	}

	async #startAgain(): Promise<void> {
		if (this.#limit) this.setLimit(...this.#limit);
		await this.#attachCanvas();
		this.restarted.notify();
	}

	end(): void {
		this.#worker.end();
	}
}

let ready: PhotoPreview | undefined;

/** Starts an engine while the user is still choosing a photo. */
export function preparePhotoEngine(): PhotoPreview {
	if (ready) return ready;
	ready = new PhotoPreview();
	const pixels = (side: number) => Math.ceil(side * devicePixelRatio);
	ready.setLimit(pixels(innerWidth), pixels(innerHeight));
	return ready;
}

/** Has a picked photo read while its project is made. */
export function readPhotoAhead(photo: File, projectFolder: string): void {
	const preview = preparePhotoEngine();
	preview.calls.readAhead(photo).catch(() => {});
	preview.folderAhead = projectFolder;
}

/** The one that is ready, or a new one. */
export function takePhotoEngine(): PhotoPreview {
	const engine = preparePhotoEngine();
	ready = undefined;
	return engine;
}
