import type { Standing } from "../../../../../engine/protocol/standing.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { itemValueAt } from "../keyframes/valuesAtPlayhead.ts";

/**
 * By how many quarters clockwise a clip's media are turned to stand as the film shows them, but
 * for a mirror.
 */
export function turnsToUpright(item: TimelineItem): number {
	// They are turned after they were mirrored.
	const { turns, isMirrored } = standingOf(item);
	return isMirrored ? (4 - turns) % 4 : turns;
}

/** How the film shows the whole picture of a clip, or of what lies over the clips. */
export function standingOf(item: TimelineItem): Standing {
	const isOverlay = item.isVideoOverlay !== undefined;
	const property = isOverlay ? "rotation" : "canvasRotation";
	const angle = itemValueAt(item, property, item.startSec) ?? 0;
	const turns = Math.round((angle * 2) / Math.PI);
	return {
		turns: ((turns % 4) + 4) % 4,
		isMirrored: !isOverlay && item.canvasTransform.mirrored,
	};
}
