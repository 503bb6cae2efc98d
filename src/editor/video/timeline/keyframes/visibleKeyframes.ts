import { areCaptions } from "../../../../project/captions.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";

/** The keyframes of an item that no item of a higher lane lies over, as in a folded row. */
export function visibleKeyframeTimes(
	item: TimelineItem,
	row: readonly TimelineItem[],
): readonly number[] {
	// Those that captions once got move nothing.
	if (areCaptions(item)) return [];
	const above = row.filter(({ rowIndex }) => rowIndex > item.rowIndex);
	return item.keyframeTimes.filter((time) => {
		const at = item.startSec + time;
		return !above.some(
			(other) => other.startSec <= at && at < itemEndSec(other),
		);
	});
}
