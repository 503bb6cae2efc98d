import type { TimelineItem } from "../../../../project/timelineItem.ts";

/** How wide the buttons are that lie on the timeline. */
const buttonWidth = 44;
/** From the timeline's right end. */
const addButtonAt = 8;

/** Where the first cut's own button begins: at a time of the film, and so many pixels beside. */
export function firstCutButton([first, second]: readonly TimelineItem[]) {
	if (!first || !second) return undefined;
	return {
		sec: second.startSec,
		beside: first.transition ? 0 : -buttonWidth / 2,
	};
}

/** Whether the button that adds media covers another one, which begins so far from the right end. */
export const liesBelowAdd = (fromEnd: number): boolean =>
	fromEnd > addButtonAt && fromEnd < addButtonAt + 2 * buttonWidth;
