import { activeCompositorEngine } from "../native/compositorEngine.ts";
import { localBase } from "../platform/files/localFiles.ts";
import { probeVideoMeta } from "./probeVideoMeta.ts";

/** A film's length and a picture that stands for it; nothing in browsers without the engine. */
export async function lookIntoFilm(path: string) {
	const engine = activeCompositorEngine();
	if (!engine) return undefined;
	await engine.initialize();
	const { durationSec } = await probeVideoMeta(path);
	// Many films begin with black.
	const moment = Math.min(1, durationSec / 3);
	const picture = await engine.pictureAt(localBase + path, moment);
	return { picture, durationSec };
}
