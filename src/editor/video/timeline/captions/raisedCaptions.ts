import { areCaptions, captionSpan } from "../../../../project/captions.ts";
import type { ProjectState } from "../../../../project/projectDocument.ts";
import type {
	OverlayPlacement,
	TimelineItem,
} from "../../../../project/timelineItem.ts";
import { aboveOthers } from "../canvas/besideOthers.ts";
import { isAtFoot } from "./captionsPlace.ts";

type Film = Pick<ProjectState, "textClips">;

/**
 * Where a caption is seen that stands in a box: at the foot of the film it goes up above a text
 * of that time, so that both can be read. Wherever else the user has put it, it stays.
 */
export function raisedCaption(
	box: OverlayPlacement,
	{ textClips }: Film,
	span: readonly [fromSec: number, toSec: number],
): OverlayPlacement {
	if (!isAtFoot(box)) return box;
	const others = textClips.filter((text) => !areCaptions(text));
	return aboveOthers(box, others, span);
}

/** The same for what captions show at a time. */
export function raisedAt(
	captions: TimelineItem,
	box: OverlayPlacement,
	film: Film,
	timeSec: number,
): OverlayPlacement {
	const span = captions.captionCues
		?.map((caption) => captionSpan(captions, caption))
		.find((span) => span && span[0] <= timeSec && timeSec < span[1]);
	return span ? raisedCaption(box, film, span) : box;
}
