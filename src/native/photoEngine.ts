import type { PhotoEngine } from "../../engine/photo/photoEngine.ts";
import { EngineWorker } from "../../engine/worker/engineWorker.ts";
import { appFiles } from "./appFiles.ts";

/** The engine of one open photo; `end` gives all of its memory back. */
export const startPhotoEngine = () =>
	new EngineWorker<PhotoEngine>(
		() =>
			new Worker(new URL("../../engine/photo/main.ts", import.meta.url), {
				type: "module",
				name: "photo engine",
			}),
		appFiles,
	);
