import type { ProjectState } from "../../../../project/projectDocument.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { pictureSec, setClipDuration } from "../clipDuration.ts";
import { areCaptions } from "./followVoice.ts";
import { overlayHeardIn } from "./overlayVoice.ts";

type Films = Pick<ProjectState, "videoOverlayClips">;
type Items = readonly TimelineItem[];

const rounding = 1e-6;

/** What the film's own clips say, in its order. */
const captionsOfFilm = (texts: Items, film: Films) =>
	texts
		.filter((item) => areCaptions(item) && !overlayHeardIn(item, film))
		.sort((a, b) => a.startSec - b.startSec);

/**
 * Where clips pass into each other, both are heard: the captions of one end where those of the
 * next begin, or they would be drawn over each other.
 */
export function captionsInTurn(texts: Items, film: Films): Items {
	const inOrder = captionsOfFilm(texts, film);
	const cut = new Map<TimelineItem, TimelineItem>();
	for (const [at, item] of inOrder.entries()) {
		const next = inOrder[at + 1];
		const lengthSec = next ? next.startSec - item.startSec : Infinity;
		if (lengthSec >= pictureSec && lengthSec < item.durationSec - rounding)
			cut.set(item, setClipDuration(item, lengthSec));
	}
	return cut.size ? texts.map((item) => cut.get(item) ?? item) : texts;
}

/** Up to when captions could be seen: to their clip's end, or to the next ones. */
export function captionsRoomEnd(
	captions: TimelineItem,
	clip: TimelineItem,
	{ textClips, videoOverlayClips }: ProjectState,
): number {
	const inOrder = captionsOfFilm(textClips, { videoOverlayClips });
	const next = inOrder[inOrder.indexOf(captions) + 1];
	return Math.min(itemEndSec(clip), next?.startSec ?? Infinity);
}
