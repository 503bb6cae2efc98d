import {
	itemEndSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";

/** Whether an item is there at a time, or so little before or after it. */
export function isItemAt(
	item: TimelineItem,
	timeSec: number,
	slackSec = 0,
): boolean {
	return (
		item.startSec - slackSec <= timeSec && timeSec < itemEndSec(item) + slackSec
	);
}
