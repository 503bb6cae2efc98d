import type { FilmEraser } from "../../../../../engine/fill/filmEraser.ts";
import type { EngineWorker } from "../../../../../engine/worker/engineWorker.ts";
import { modelEngine } from "../../../../native/modelEngine.ts";
import type { Range } from "../../../../ui/components/RangeSlider.tsx";
import type { JobControl } from "../../../jobs/editorJobs.ts";
import type { VersionMedia } from "../../clipJobs/makeVersion.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { isPicture } from "../../timeline/edits/adoptVersion.ts";

/** So often the film is looked at, and of a long one so many pictures … */
const stepSec = 0.1;
const mostLooks = 150;
/** … and in each so many of them, things are looked for. */
const thingsEvery = 4;
const mostPixels = 960 * 540;

/** Shows an eraser the part of a film in which something shall go. */
export async function lookAhead(
	{ engine }: EditorSession,
	{ calls }: EngineWorker<FilmEraser>,
	{ from, item }: VersionMedia,
	[startSec, endSec]: Range,
	{ signal, onProgress }: JobControl,
): Promise<void> {
	if (isPicture(item)) return;
	const step = Math.max(stepSec, (endSec - startSec) / mostLooks);
	const looks = Math.ceil((endSec - startSec) / step);
	for (let at = 0; at < looks && !signal.aborted; at++) {
		const timeSec = startSec + at * step;
		const picture = await engine.compositorPictureAt(from, timeSec, mostPixels);
		const things =
			at % thingsEvery && at < looks - 1
				? undefined
				: await modelEngine.calls.findThings(await createImageBitmap(picture));
		await calls.lookAhead(picture, timeSec, things);
		onProgress(at / looks);
	}
}
