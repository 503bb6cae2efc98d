import {
	playedSecondsOf,
	type Speed,
	sourceOffsetAt,
} from "../../../../../engine/render/timeMap.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";

/**
 * Seconds into a clip's new form at which it shows what its old form showed. Beyond its
 * ends, its first and its last speed go on.
 */
export function sameMomentOn(
	clip: TimelineItem,
	now: TimelineItem,
	playedSec: number,
): number {
	// Another version shows the same then, wherever that lies in its file.
	if (clip.activeVersion !== now.activeVersion) return playedSec;
	const sourceSec =
		firstPictureOf(clip) +
		sourceOffsetAt(endless(clip), playedSec) -
		firstPictureOf(now);
	return playedSecondsOf(endless(now), sourceSec);
}

const firstPictureOf = ({ contentOffsetSec, trimStartSec }: TimelineItem) =>
	contentOffsetSec + trimStartSec;

function endless({ speedFactor, speedSegments }: TimelineItem): Speed {
	const last = speedSegments.at(-1);
	return {
		speedFactor,
		speedSegments: last
			? speedSegments.with(-1, { ...last, sourceEndSec: Infinity })
			: speedSegments,
	};
}
