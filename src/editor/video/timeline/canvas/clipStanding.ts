import type { TimelineItem } from "../../../../project/timelineItem.ts";
import type { Standing } from "../../../../ui/standing.ts";
import { itemValueAt } from "../keyframes/valuesAtPlayhead.ts";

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
