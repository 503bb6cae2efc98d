import {
	pictureValues,
	valuesOf,
} from "../../../../engine/protocol/itemValues.ts";
import type { ItemFields } from "../../../../engine/protocol/stack.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../project/timelineItem.ts";

/** What each track of the engine carries over from its item. */
export function itemFields(
	item: TimelineItem,
	trackId = item.clipId,
): ItemFields {
	const hasKeyframes = Object.values(item.keyframes).some(
		(points) => points.length > 0,
	);
	return {
		trackId,
		startSec: item.startSec,
		endSec: itemEndSec(item),
		label: item.label,
		durationSec: item.durationSec,
		contentDurationSec: item.contentDurationSec,
		trimStartSec: item.trimStartSec,
		contentOffsetSec: item.contentOffsetSec,
		fps: item.fps,
		sourceWidth: item.sourceWidth,
		sourceHeight: item.sourceHeight,
		activeVersion: item.activeVersion,
		thumbnailVersion: item.thumbnailVersion,
		minStartSec: item.minStartSec,
		rowIndex: item.rowIndex,
		...valuesOf(pictureValues, item),
		intensity: item.filterIntensity,
		...(item.keyframeTimes.length && { keyframeTimes: item.keyframeTimes }),
		...(hasKeyframes && { keyframes: item.keyframes }),
	};
}
