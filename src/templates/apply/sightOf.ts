import type { ProjectState } from "../../project/projectDocument.ts";
import { itemEndSec, type TimelineItem } from "../../project/timelineItem.ts";

/** The first moment at which a clip is seen alone: the one before it may pass over into it. */
export function sightOf(
	{ videoClips }: ProjectState,
	{ clipId, startSec }: TimelineItem,
): number {
	const at = videoClips.findIndex((clip) => clip.clipId === clipId);
	const before = videoClips[at - 1];
	return before ? Math.max(startSec, itemEndSec(before)) : startSec;
}
