import type { MediaPool } from "../media/mediaPool.ts";
import {
	clipDuration,
	playedSecondsOf,
	sourceOffsetAt,
} from "../render/timeMap.ts";
import type { SavedFilm } from "./savedFilm.ts";

/** Finished stretches wait in memory for their turn, so they stay short … */
const longestSec = 4;
/** … and at high bitrates still shorter. */
const mostBits = 128e6;
/** More stretches than threads, so that none waits long for the last one. */
const stretchesEach = 2;

/**
 * Where to divide the film between threads: the first picture of each stretch. Every
 * stretch opens its videos anew, so it begins where they have a key picture, if one is
 * near; decoding the way there from the key picture before would be lost time.
 */
export async function stretchStarts(
	film: SavedFilm,
	threads: number,
	pool: Pick<MediaPool, "open">,
): Promise<number[]> {
	const { frames, fps, bitrate } = film.format;
	const longest = Math.min(longestSec, mostBits / bitrate) * fps;
	const parts =
		threads *
		stretchesEach *
		Math.ceil(frames / longest / threads / stretchesEach);
	const length = Math.max(1, Math.ceil(frames / parts));
	const starts = [0];
	for (;;) {
		const wanted = (starts.at(-1) as number) + length;
		const start = (await keyPictureFrom(film, wanted, pool)) ?? wanted;
		const next = start - wanted < length ? start : wanted;
		// A short rest is better done along with the stretch before it.
		if (next + length / 4 >= frames) return starts;
		starts.push(next);
	}
}

/**
 * The next picture at which the main track's video can be decoded from, or a clip begins.
 */
async function keyPictureFrom(
	{ project, format, choice }: SavedFilm,
	index: number,
	pool: Pick<MediaPool, "open">,
): Promise<number | undefined> {
	const { edl } = project;
	const indexAt = (timeSec: number) => Math.ceil(timeSec * format.fps - 0.5);
	const timeSec = index / format.fps;
	const clip = edl.clips.findLast((clip) => clip.offsetSec <= timeSec);
	if (!clip || clip.isImage) return undefined;
	const end = clip.offsetSec + clipDuration(clip);
	if (timeSec >= end) return undefined;
	const sourceSec =
		clip.trimStartSec + sourceOffsetAt(clip, timeSec - clip.offsetSec);
	const media = await pool.open(clip.path).catch(() => undefined);
	const key = await media?.nextKeyTime(sourceSec);
	if (key === undefined || key >= clip.trimEndSec) return indexAt(end);
	const start = indexAt(
		clip.offsetSec + playedSecondsOf(clip, key - clip.trimStartSec),
	);
	const chosen = choice.get(clip.clipId);
	const isBefore = (index: number) =>
		chosen && (chosen.sourceSec[index - chosen.first] ?? key) < key;
	return isBefore(start) ? start + 1 : start;
}
