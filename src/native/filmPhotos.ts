import type { FilmPhotos } from "../../engine/filmPhotos/filmPhotos.ts";
import { EngineWorker } from "../../engine/worker/engineWorker.ts";
import { appFiles } from "./appFiles.ts";

const startFilmPhotos = () =>
	new EngineWorker<FilmPhotos>(
		() =>
			new Worker(new URL("../../engine/filmPhotos/main.ts", import.meta.url), {
				type: "module",
				name: "film photos",
			}),
		appFiles,
		{ restAfterSec: 5 },
	);

/** Photos are mostly picked by the dozen, and each thread makes one after the other. */
const threads = Array.from({ length: 3 }, startFilmPhotos);
let asked = 0;

/** Makes a photo what films need, beside the page. */
export function convertFilmPhoto(photo: Blob) {
	const thread = threads[asked++ % threads.length] as (typeof threads)[0];
	return thread.calls.convert(photo);
}
