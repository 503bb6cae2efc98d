import { areCaptions } from "../../../../project/captions.ts";
import type { ProjectState } from "../../../../project/projectDocument.ts";
import {
	itemEndSec,
	roundingSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { pictureSec, setClipDuration } from "../times/clipDuration.ts";
import { overlayHeardIn } from "./overlayVoice.ts";
import { speakerOf } from "./speakerOf.ts";

type Films = Pick<ProjectState, "videoOverlayClips">;
type Items = readonly TimelineItem[];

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
		if (lengthSec >= pictureSec && lengthSec < item.durationSec - roundingSec)
			cut.set(item, setClipDuration(item, lengthSec));
	}
	return cut.size ? texts.map((item) => cut.get(item) ?? item) : texts;
}

/** Between which times of the film captions can be seen: while their clip speaks, and no other. */
export function captionsRoom(
	captions: TimelineItem,
	film: ProjectState,
): [fromSec: number, toSec: number] {
	const speaker = speakerOf(captions, film);
	const room: [number, number] = speaker
		? [speaker.startSec, itemEndSec(speaker)]
		: [0, Infinity];
	const inOrder = captionsOfFilm(film.textClips, film);
	const at = inOrder.indexOf(captions);
	if (at < 0) return room;
	const [before, after] = [inOrder[at - 1], inOrder[at + 1]];
	return [
		Math.max(room[0], before ? itemEndSec(before) : 0),
		Math.min(room[1], after?.startSec ?? Infinity),
	];
}
