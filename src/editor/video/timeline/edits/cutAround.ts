/*
 * Splits one item into up to three neighbours, so that a given part of its source stands alone.
 * The front is cut first, then the end is measured in what remains, and the pieces take the item's
 * place in its track. The middle goes on under the old id, while the outer pieces get the ids and
 * media paths handed in.
 */
import { playedSecondsOf } from "../../../../../engine/render/timeMap.ts";
import type { FilmPart } from "../../../../jobs/appJob.ts";
import {
	findItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { sameLengthSec, shownPart, showsMore } from "../times/filmPart.ts";
import { withMainTrack } from "../tracks/mainTrack.ts";
import { splitClip } from "./splitItem.ts";

/** A clip of its own with a copy of the media. */
interface Rest {
	clipId: string;
	path: string;
}

export type Rests = readonly [before: Rest, after: Rest];

/** Cuts a clip where a part of its film begins and ends: what lies beyond gets clips of its own. */
export function cutAround(
	project: ProjectState,
	clipId: string,
	part: FilmPart,
	[before, after]: Rests,
): ProjectState {
	const found = findItem(project, clipId);
	if (!found || !showsMore(found.item, part)) return project;
	const { track, index, item } = found;
	const [shownFrom] = shownPart(item);
	const pieces: TimelineItem[] = [];
	let middle = item;
	// A part that begins before what is shown counts from the item's first moment, and then no
	// front piece arises.
	const startSec = playedSecondsOf(item, Math.max(0, part[0] - shownFrom));
	if (startSec > sameLengthSec) {
		const [first, rest] = splitClip(item, clipId, startSec);
		pieces.push(withMediaOf(before, first));
		middle = rest;
	}
	// Counts from the new start of `middle`. At normal speed, with 2 to 12 shown and a part of 5
	// to 8, the first cut is at 3 and this one at 3 again, not at 6.
	const endSec = playedSecondsOf(middle, part[1] - shownPart(middle)[0]);
	if (endSec < middle.durationSec - sameLengthSec) {
		const [first, rest] = splitClip(middle, after.clipId, endSec);
		pieces.push(first, withMediaOf(after, rest));
	} else pieces.push(middle);
	const items = project[track].toSpliced(index, 1, ...pieces);
	return track === "videoClips"
		? withMainTrack(project, items)
		: { ...project, [track]: items };
}

/**
 * The path goes only to a piece that has a `mediaOverlayPath`; another one gets just its new id
 * and both versions set to 0.
 */
const withMediaOf = (
	{ clipId, path }: Rest,
	piece: TimelineItem,
): TimelineItem => ({
	...piece,
	clipId,
	activeVersion: 0,
	thumbnailVersion: 0,
	...(piece.mediaOverlayPath && { overlayId: clipId, mediaOverlayPath: path }),
});
