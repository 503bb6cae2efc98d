import {
	playedSecondsOf,
	sourceOffsetAt,
} from "../../../../../engine/render/timeMap.ts";
import type { FilmPart } from "../../../../jobs/appJob.ts";
import {
	findItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { splitClip } from "../edits/splitItem.ts";
import { withPointedFaces } from "../goesAlong/hiddenFaces.ts";
import { withMainTrack } from "../tracks/mainTrack.ts";
import { usedSourceSeconds } from "./clipSpeed.ts";

/** Lengths that differ by less are the same but for rounding. */
export const sameLengthSec = 0.05;

/** Cutting without encoding anew may leave a few more pictures at the end. */
const mostMoreSec = 0.25;

const shownPart = (item: TimelineItem): FilmPart => {
	const fromSec = item.contentOffsetSec + item.trimStartSec;
	return [fromSec, fromSec + usedSourceSeconds(item)];
};

/** The part of its film that a clip shows; nothing when that is all of it. */
export function partInUse(item: TimelineItem): FilmPart | undefined {
	const [fromSec, toSec] = shownPart(item);
	const isWhole =
		fromSec <= sameLengthSec &&
		toSec >= item.contentDurationSec - sameLengthSec;
	return isWhole ? undefined : [fromSec, toSec];
}

/** What it shows of its film between two of its own times. */
export function playedPart(
	item: TimelineItem,
	played: readonly [fromSec: number, toSec: number],
): FilmPart {
	const fromSec = item.contentOffsetSec + item.trimStartSec;
	const [from, to] = played.map((sec) => fromSec + sourceOffsetAt(item, sec));
	return [from as number, to as number];
}

/** The same for clips that show the same film. */
export function partsInUse(
	items: readonly TimelineItem[],
): FilmPart | undefined {
	const parts = items.map(partInUse);
	const isWhole = parts.some((part) => !part);
	if (isWhole || !parts.length) return undefined;
	const ends = parts as FilmPart[];
	return [
		Math.min(...ends.map(([fromSec]) => fromSec)),
		Math.max(...ends.map(([, toSec]) => toSec)),
	];
}

/** Whether a clip shows anything of a part of its film. */
export function showsPart(item: TimelineItem, part: FilmPart): boolean {
	const [fromSec, toSec] = shownPart(item);
	return fromSec < part[1] && toSec > part[0];
}

/** Whether a clip shows more than a part of its film. */
export function showsMore(item: TimelineItem, part: FilmPart): boolean {
	const [fromSec, toSec] = shownPart(item);
	return fromSec < part[0] - sameLengthSec || toSec > part[1] + sameLengthSec;
}

/** Whether a film is as long as this part of another one. */
export function hasLengthOf(part: FilmPart, durationSec: number): boolean {
	const more = durationSec - (part[1] - part[0]);
	return more > -sameLengthSec && more < mostMoreSec;
}

/** The clip as it shows the same of a film that holds only this part. */
export function withinPart(
	item: TimelineItem,
	[fromSec]: FilmPart,
	contentDurationSec: number,
): TimelineItem {
	const trimStartSec = Math.max(0, shownPart(item)[0] - fromSec);
	const within = { ...item, trimStartSec, contentOffsetSec: 0 };
	return withPointedFaces({ ...within, contentDurationSec }, (face) => ({
		...face,
		time: (face.time ?? 0) - fromSec,
	}));
}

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
	const startSec = playedSecondsOf(item, Math.max(0, part[0] - shownFrom));
	if (startSec > sameLengthSec) {
		const [first, rest] = splitClip(item, clipId, startSec);
		pieces.push(withMediaOf(before, first));
		middle = rest;
	}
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
