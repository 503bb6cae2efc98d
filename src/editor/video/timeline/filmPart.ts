import { playedSecondsOf } from "../../../../engine/render/timeMap.ts";
import type { FilmPart } from "../../../jobs/appJob.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../project/timelineItem.ts";
import { setClipDuration } from "./clipDuration.ts";
import { sourceLimitedEnd, usedSourceSeconds } from "./clipSpeed.ts";
import { trimmedStart } from "./edits/trimItem.ts";
import { shiftItemKeyframes } from "./keyframes/keyframes.ts";

/** Lengths that differ by less are the same but for rounding. */
export const sameLengthSec = 0.05;

/** Cutting without encoding anew may leave a few more pictures at the end. */
const mostMoreSec = 0.25;

const shownPart = (item: TimelineItem): FilmPart => {
	const fromSec = item.contentOffsetSec + item.trimStartSec;
	return [fromSec, fromSec + usedSourceSeconds(item)];
};

/** The part of its film that a clip shows; nothing when that is all of it. */
export function partInUse(item: TimelineItem): FilmPart | undefined {
	const [fromSec, toSec] = shownPart(item);
	const isWhole =
		fromSec <= sameLengthSec &&
		toSec >= item.contentDurationSec - sameLengthSec;
	return isWhole ? undefined : [fromSec, toSec];
}

/**
 * The clip as it shows the same of a film that holds only this part. What it showed beyond
 * is left out. Nothing when the film is no such part, or the clip shows nothing of it.
 */
export function withinPart(
	item: TimelineItem,
	[fromSec, toSec]: FilmPart,
	durationSec: number,
): TimelineItem | undefined {
	const more = durationSec - (toSec - fromSec);
	const [shownFrom, shownTo] = shownPart(item);
	const isSeen = shownFrom < toSec && shownTo > fromSec;
	if (!isSeen || more < -sameLengthSec || more > mostMoreSec) return undefined;
	const missing = fromSec - shownFrom;
	const started =
		missing > sameLengthSec
			? trimmedStart(item, item.startSec + playedSecondsOf(item, missing))
			: item;
	const within = {
		...started,
		trimStartSec: Math.max(0, shownPart(started)[0] - fromSec),
		contentOffsetSec: 0,
		contentDurationSec: durationSec,
	};
	const latestSec = sourceLimitedEnd(within);
	if (itemEndSec(within) <= latestSec + sameLengthSec) return within;
	const ended = setClipDuration(within, latestSec - within.startSec);
	return shiftItemKeyframes(ended, 0);
}
