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
