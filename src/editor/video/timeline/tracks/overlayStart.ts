import type { Tracks } from "../../../../project/projectDocument.ts";
import { roundToPixel, type TimelineView } from "./snapping.ts";
import { timelineTotalDuration } from "./timelineLength.ts";

/**
 * Where a new text, sticker or sound begins: at the playhead. Where the film ends, it ends with
 * the film, or there would be black after it.
 */
export function overlayStartSec(
	{ playheadSec, pixelsPerSecond }: TimelineView,
	tracks: Tracks,
	lengthSec: number,
): number {
	const filmSec = timelineTotalDuration(tracks);
	const isAtEnd = playheadSec > filmSec - 0.1;
	const startSec = isAtEnd ? Math.max(0, filmSec - lengthSec) : playheadSec;
	return roundToPixel(startSec, pixelsPerSecond);
}
