import type { TimelineItem } from "../../../project/timelineItem.ts";

/** The item with another length; its animations shrink to fit. */
export function setClipDuration(
	item: TimelineItem,
	durationSec: number,
): TimelineItem {
	if (durationSec === item.durationSec) return item;
	const half = durationSec / 2;
	return {
		...item,
		durationSec,
		animationStartDurationSec: Math.min(item.animationStartDurationSec, half),
		animationEndDurationSec: Math.min(item.animationEndDurationSec, half),
		animationComboStartSec: Math.min(item.animationComboStartSec, durationSec),
		animationComboEndSec: Math.min(item.animationComboEndSec, durationSec),
	};
}
