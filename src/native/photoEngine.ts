import type { PhotoEngine } from "../../engine/photo/photoEngine.ts";
import {
	EngineWorker,
	type EngineWorkerOptions,
} from "../../engine/worker/engineWorker.ts";
import { appFiles } from "./appFiles.ts";

/**
 * The engine of one open photo; `end` gives all of its memory back. Full sizes take long:
 * they are worked out by another one, so that the picture never waits.
 */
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

let ready: EngineWorker<PhotoEngine> | undefined;

/** Starts an engine while the user is still choosing a photo. */
export function preparePhotoEngine(): void {
	ready ??= startPhotoEngine();
	const pixels = (side: number) => Math.ceil(side * devicePixelRatio);
	void ready.calls
		.setLimit(pixels(innerWidth), pixels(innerHeight))
		.catch(() => {});
}

/** The one that is ready, or a new one. */
export function takePhotoEngine(): EngineWorker<PhotoEngine> {
	preparePhotoEngine();
	const engine = ready as EngineWorker<PhotoEngine>;
	ready = undefined;
	return engine;
}
