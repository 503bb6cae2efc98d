import type { TimelineItem } from "../../../project/timelineItem.ts";

/** The item with another length; its animations and fades shrink to fit. */
export function setClipDuration(
	item: TimelineItem,
	durationSec: number,
): TimelineItem {
	if (durationSec === item.durationSec) return item;
	const fitted = (length: number) =>
		Math.min(
			length,
			Math.max(durationSec / 2, (length * durationSec) / item.durationSec),
		);
	return {
		...item,
		durationSec,
		audioFadeInSec: fitted(item.audioFadeInSec),
		audioFadeOutSec: fitted(item.audioFadeOutSec),
		animationStartDurationSec: fitted(item.animationStartDurationSec),
		animationEndDurationSec: fitted(item.animationEndDurationSec),
		animationComboStartSec: Math.min(item.animationComboStartSec, durationSec),
		animationComboEndSec: Math.min(item.animationComboEndSec, durationSec),
	};
}
