import type { MediaPool } from "../media/mediaPool.ts";
import type { Edl } from "../protocol/edl.ts";
import {
	clipDuration,
	playedSecondsOf,
	sourceOffsetAt,
} from "../render/timeMap.ts";
import type { VideoFormat } from "./encodingSettings.ts";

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
	{ edl }: { edl: Edl },
	{ frames, fps, bitrate }: VideoFormat,
	threads: number,
	pool: Pick<MediaPool, "open">,
): Promise<number[]> {
	const longest = Math.min(longestSec, mostBits / bitrate) * fps;
	const parts =
		threads *
		stretchesEach *
		Math.ceil(frames / longest / threads / stretchesEach);
	const length = Math.max(1, Math.ceil(frames / parts));
	const starts = [0];
	for (;;) {
		const wanted = (starts.at(-1) as number) + length;
		const key = await keyPictureFrom(edl, wanted / fps, pool);
		const start = key === undefined ? wanted : Math.ceil(key * fps - 0.01);
		const next = start - wanted < length ? start : wanted;
		// A short rest is better done along with the stretch before it.
		if (next + length / 4 >= frames) return starts;
		starts.push(next);
	}
}

/** The next time at which the main track's video can be decoded from, or a clip begins. */
async function keyPictureFrom(
	edl: Edl,
	timeSec: number,
	pool: Pick<MediaPool, "open">,
): Promise<number | undefined> {
	const clip = edl.clips.findLast((clip) => clip.offsetSec <= timeSec);
	if (!clip || clip.isImage) return undefined;
	const end = clip.offsetSec + clipDuration(clip);
	if (timeSec >= end) return undefined;
	const sourceSec =
		clip.trimStartSec + sourceOffsetAt(clip, timeSec - clip.offsetSec);
	const media = await pool.open(clip.path).catch(() => undefined);
	const key = await media?.nextKeyTime(sourceSec);
	if (key === undefined || key >= clip.trimEndSec) return end;
	return clip.offsetSec + playedSecondsOf(clip, key - clip.trimStartSec);
}
