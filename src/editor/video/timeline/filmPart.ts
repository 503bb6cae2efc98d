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

/** Whether a clip shows anything of a part of its film; of all of it when there is no part. */
export function showsPart(
	item: TimelineItem,
	part: FilmPart | undefined,
): boolean {
	if (!part) return true;
	const [fromSec, toSec] = shownPart(item);
	return fromSec < part[1] && toSec > part[0];
}

/**
 * The clip as it shows the same of a film that holds only this part. What it showed beyond
 * is left out. Nothing when the film has another length.
 */
export function withinPart(
	item: TimelineItem,
	[fromSec, toSec]: FilmPart,
	durationSec: number,
): TimelineItem | undefined {
	const more = durationSec - (toSec - fromSec);
	if (more < -sameLengthSec || more > mostMoreSec) return undefined;
	const missing = fromSec - shownPart(item)[0];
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
