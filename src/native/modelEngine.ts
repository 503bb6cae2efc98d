import type { ModelEngine } from "../../engine/models/modelEngine.ts";
import type { ModelHost } from "../../engine/models/models.ts";
import { EngineWorker } from "../../engine/worker/engineWorker.ts";
import { openStorageFile } from "../backend/storage/storageFiles.ts";
import { appFiles } from "./appFiles.ts";

const host: ModelHost = {
	openModelFile: (path, onProgress) => openStorageFile(path, { onProgress }),
};

/**
 * Finds faces, things and texts in pictures, on the device. The first use of each loads its
 * models, which takes a connection once; a rest gives their memory back.
 */
export const modelEngine = new EngineWorker<ModelEngine>(
	() =>
		new Worker(new URL("../../engine/models/main.ts", import.meta.url), {
			type: "module",
			name: "model engine",
		}),
	appFiles,
	{ host, restAfterSec: 20 },
);
