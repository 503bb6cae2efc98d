import {
	playedSecondsOf,
	sourceOffsetAt,
} from "../../../../../engine/render/timeMap.ts";
import type { FilmPart } from "../../../../jobs/appJob.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { usedSourceSeconds } from "./clipSpeed.ts";

/** Lengths that differ by less are the same but for rounding. */
export const sameLengthSec = 0.05;

/** Cutting without encoding anew may leave a few more pictures at the end. */
const mostMoreSec = 0.25;

/** From when to when a clip shows its film. */
export const shownPart = (item: TimelineItem): FilmPart => {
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

/** What a clip shows so many seconds from its start, in seconds of its file. */
export const sourceSecAt = (clip: TimelineItem, playedSec: number) =>
	clip.contentOffsetSec + clip.trimStartSec + sourceOffsetAt(clip, playedSec);

/** When a clip plays a picture of its file, in seconds from its start. */
export const playedSecAt = (clip: TimelineItem, sourceSec: number) =>
	playedSecondsOf(
		clip,
		Math.max(0, sourceSec - clip.contentOffsetSec - clip.trimStartSec),
	);

/** What it shows of its film between two of its own times. */
export const playedPart = (
	clip: TimelineItem,
	[fromSec, toSec]: readonly [fromSec: number, toSec: number],
): FilmPart => [sourceSecAt(clip, fromSec), sourceSecAt(clip, toSec)];
