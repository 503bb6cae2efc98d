/*
 * Leads an eraser through a part of a film, picture by picture, and gives it the things that are
 * found in each. The search in one picture runs while the eraser fetches the next, so the two
 * overlap by one step. A photo has nothing ahead and is left at once.
 */
import type { FilmEraser } from "../../../../../engine/fill/filmEraser.ts";
import type { EngineWorker } from "../../../../../engine/worker/engineWorker.ts";
import { modelEngine } from "../../../../native/modelEngine.ts";
import { loadSteadying } from "../../../../project/clips/steadyingFile.ts";
import { isPicture } from "../../../../project/timelineItem.ts";
import type { Range } from "../../../../ui/components/RangeSlider.tsx";
import type { JobControl } from "../../../jobs/editorJobs.ts";
import type { VersionMedia } from "../../clipJobs/byPhone/makeVersion.ts";

/** Has an eraser look at the part of a film in which something shall go. */
export async function lookAhead(
	{ calls }: EngineWorker<FilmEraser>,
	{ from, item }: VersionMedia,
	[fromSec, toSec]: Range,
	{ signal, onProgress }: JobControl,
): Promise<void> {
	if (isPicture(item)) return;
	const steadying = await loadSteadying(from);
	const film = { path: from, fromSec, toSec, steadying };
	// Things are looked for while the eraser looks on.
	let finding: Promise<void> | undefined;
	while (!signal.aborted) {
		const look = await calls.lookOn(film);
		// Keeps searches from piling up, and has the last things noted before the function returns
		// at the film's end.
		await finding;
		if (!look) return;
		const { picture, timeSec } = look;
		// In a part from 2 to 6 seconds, a picture at 3 reports 0.25.
		onProgress((timeSec - fromSec) / (toSec - fromSec));
		finding = modelEngine.calls
			.findThings(picture)
			.then((things) => calls.noteThings(timeSec, things));
	}
}
