import type {
	PictureChanger,
	VersionMaker,
} from "../../engine/versions/versionMaker.ts";
import { EngineWorker } from "../../engine/worker/engineWorker.ts";
import { appFiles } from "./appFiles.ts";

/** For one other version of a clip's media. Ending it ends the work; nothing of it stays. */
export const startVersionMaker = (host?: PictureChanger) =>
	new EngineWorker<VersionMaker>(
		() =>
			new Worker(new URL("../../engine/versions/main.ts", import.meta.url), {
				type: "module",
				name: "clip version",
			}),
		appFiles,
		{ host },
	);
