import type { ItemFields } from "../../../../engine/protocol/stack.ts";
import { pictureValues, valuesOf } from "../../../../protocol/itemValues.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../project/timelineItem.ts";

/** What each track of a picture carries over from its item. */
export function itemFields(
	item: TimelineItem,
	trackId = item.clipId,
): ItemFields {
	return {
		...timeOf(item, trackId),
		...valuesOf(pictureValues, item),
		intensity: item.filterIntensity,
	};
}

/** When a track is on, and how its values move meanwhile. */
export function timeOf(item: TimelineItem, trackId: string) {
	const hasKeyframes = Object.values(item.keyframes).some(
		(points) => points.length > 0,
	);
	return {
		trackId,
		startSec: item.startSec,
		endSec: itemEndSec(item),
		...(hasKeyframes && { keyframes: item.keyframes }),
	};
}
