import type { FilmEraser } from "../../engine/fill/filmEraser.ts";
import { EngineWorker } from "../../engine/worker/engineWorker.ts";
import { appFiles } from "./appFiles.ts";

/** For one clip; `end` gives its memory back. */
export const startFilmEraser = () =>
	new EngineWorker<FilmEraser>(
		() =>
			new Worker(new URL("../../engine/fill/main.ts", import.meta.url), {
				type: "module",
				name: "film eraser",
			}),
		appFiles,
	);
