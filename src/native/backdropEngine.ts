import type { BackdropEngine } from "../../engine/backdrop/backdropEngine.ts";
import { EngineWorker } from "../../engine/worker/engineWorker.ts";
import { appFiles } from "./appFiles.ts";

/** For one clip or one look at it; `end` gives its memory back. */
export const startBackdropEngine = () =>
	new EngineWorker<BackdropEngine>(
		() =>
			new Worker(new URL("../../engine/backdrop/main.ts", import.meta.url), {
				type: "module",
				name: "backdrop",
			}),
		appFiles,
	);
