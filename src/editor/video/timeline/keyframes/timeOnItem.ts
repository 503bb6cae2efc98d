import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { isItemAt } from "../tracks/isItemAt.ts";
import { lastMomentSec } from "../tracks/mainTrack.ts";
import type { TimelineView } from "../tracks/snapping.ts";

/**
 * Where the playhead stands, in seconds from an item's start. Right at its end, where a film comes
 * to rest, its last picture is still in sight.
 */
export function timeOnItem(
	item: TimelineItem,
	{ playheadSec, pixelsPerSecond }: TimelineView,
): number {
	const time = playheadSec - item.startSec;
	return isItemAt(item, playheadSec, 1 / pixelsPerSecond)
		? Math.min(Math.max(time, 0), item.durationSec - lastMomentSec)
		: time;
}
