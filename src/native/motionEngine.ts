import type { MotionEngine } from "../../engine/motion/motionEngine.ts";
import { EngineWorker } from "../../engine/worker/engineWorker.ts";
import { appFiles } from "./appFiles.ts";

/** Makes films of photos, with a camera that moves over them. */
export const motionEngine = new EngineWorker<MotionEngine>(
	() =>
		new Worker(new URL("../../engine/motion/main.ts", import.meta.url), {
			type: "module",
			name: "photo motion",
		}),
	appFiles,
	{ restAfterSec: 20 },
);
