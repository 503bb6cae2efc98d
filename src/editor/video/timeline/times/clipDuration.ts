import type { TimelineItem } from "../../../../project/timelineItem.ts";

/** Nobody sees or hears less of anything. */
export const pictureSec = 1 / 30;

/**
 * The item with another length; how it comes in and goes out shrinks to fit. What moves it in
 * between stays, and is seen as far as the item reaches (see `animationSpan`).
 */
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
	};
}
