import type {
	PhotoEngine,
	PhotoEngineHost,
} from "../../engine/photo/photoEngine.ts";
import {
	EngineWorker,
	type EngineWorkerOptions,
} from "../../engine/worker/engineWorker.ts";
import { Notifier } from "../platform/notifier.ts";
import { appFiles } from "./appFiles.ts";
import { EngineCanvas } from "./engineCanvas.ts";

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

/** The engine that shows one open photo; `end` gives all of its memory back. */
export class PhotoPreview {
	readonly #picture = new EngineCanvas((canvas) => this.#attach(canvas));
	readonly canvas = this.#picture.element;
	/** The engine has a new canvas, or is a new one, and has forgotten all photos. */
	readonly restarted = new Notifier();

	readonly #host: PhotoEngineHost = {
		canvasLost: () => this.#picture.fail(new Error("The canvas is lost.")),
	};
	readonly #worker = startPhotoEngine({
		host: this.#host,
		onFailure: (reason) => this.#picture.fail(reason),
	});
	#limit?: [width: number, height: number];
	#isFirst = true;
	/** The project whose photo is being read before it is opened. */
	folderAhead?: string;

	constructor() {
		this.#picture.start();
		document.addEventListener("visibilitychange", this.#rest);
	}

	get calls() {
		return this.#worker.calls;
	}

	/** How many pixels a photo may take up on the screen. */
	setLimit(width: number, height: number): void {
		this.#limit = [width, height];
		void this.calls.setLimit(width, height).catch(() => {});
	}

	async #attach(canvas: OffscreenCanvas): Promise<void> {
		const isFirst = this.#isFirst;
		this.#isFirst = false;
		if (this.#limit) this.setLimit(...this.#limit);
		await this.calls.setCanvas(canvas);
		if (!isFirst) this.restarted.notify();
	}

	/** Phones end apps in the background that hold much memory. */
	readonly #rest = (): void => {
		if (document.hidden && this.#worker.isRunning)
			this.calls.rest().catch(() => {});
	};

	end(): void {
		document.removeEventListener("visibilitychange", this.#rest);
		this.#picture.end();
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
