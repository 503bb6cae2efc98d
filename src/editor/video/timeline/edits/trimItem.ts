import { sourceOffsetAt } from "../../../../../engine/render/timeMap.ts";
import { areCaptions } from "../../../../project/captions.ts";
import {
	findItem,
	type ProjectState,
	type TrackName,
} from "../../../../project/projectDocument.ts";
import {
	itemEndSec,
	roundingSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { captionsRoom } from "../captions/captionsInTurn.ts";
import { atSameMoments } from "../goesAlong/fixedToMedia.ts";
import { setClipDuration } from "../times/clipDuration.ts";
import {
	reachingSpeedSegments,
	shiftSpeedSegments,
	sourceLimitedEnd,
	speedAtClipStart,
} from "../times/clipSpeed.ts";
import { withMainTrack } from "../tracks/mainTrack.ts";
import {
	roundToPixel,
	snapTrimEdge,
	type TimelineView,
} from "../tracks/snapping.ts";
import { latestEnd } from "./moveItem.ts";

export const shortestItemSec = 0.2;

export interface ItemTrim {
	project: ProjectState;
	/**
	 * Seconds by which the timeline shows the main track later while its clip's start is
	 * dragged: the finger moves the start, and the end of the clip stays where it was.
	 */
	mainTrackShiftSec: number;
	/** What attracted the edge; a new value is worth a light tick. */
	snappedTo?: number;
}

interface Options {
	/** In a collapsed group items may lie over each other. */
	isGroupCollapsed?: boolean;
}

/**
 * The project while an item's end is dragged to a time. It is always worked out from the
 * state at the start of the drag, so that dragging out and in again loses nothing.
 */
export function trimItemEnd(
	origin: ProjectState,
	clipId: string,
	endSec: number,
	view: TimelineView,
	options: Options = {},
): ItemTrim {
	return dragEdge(origin, clipId, endSec, view, options, {
		limits: (item, track) => [
			item.startSec + shortestItemSec,
			Math.min(sourceLimitedEnd(item), latestEnd(origin, track)),
		],
		now: itemEndSec,
		neighbour: (item, others) =>
			Math.min(
				...others
					.map((other) => other.startSec)
					.filter((start) => start >= itemEndSec(item) - roundingSec),
			),
		trim: (item, end) => {
			const trimmed = setClipDuration(item, end - item.startSec);
			const speedSegments = reachingSpeedSegments(trimmed);
			return atSameMoments(item, { ...trimmed, speedSegments });
		},
		shift: () => 0,
	});
}

/** The project while an item's start is dragged to a time; its end stays. */
export function trimItemStart(
	origin: ProjectState,
	clipId: string,
	startSec: number,
	view: TimelineView,
	options: Options = {},
): ItemTrim {
	return dragEdge(origin, clipId, startSec, view, options, {
		limits: (item, track) => [
			track === "videoClips"
				? earliestStart(item)
				: Math.max(0, earliestStart(item)),
			itemEndSec(item) - shortestItemSec,
		],
		now: (item) => item.startSec,
		neighbour: (item, others) =>
			Math.max(
				...others
					.map(itemEndSec)
					.filter((end) => end <= item.startSec + roundingSec),
			),
		trim: trimmedStart,
		shift: (item, start) => start - item.startSec,
	});
}

interface Edge {
	now(item: TimelineItem): number;
	limits(item: TimelineItem, track: TrackName): [from: number, to: number];
	/** Where the nearest item of the lane stops the edge; infinite without one. */
	neighbour(item: TimelineItem, others: readonly TimelineItem[]): number;
	trim(item: TimelineItem, timeSec: number): TimelineItem;
	shift(item: TimelineItem, timeSec: number): number;
}

function dragEdge(
	origin: ProjectState,
	clipId: string,
	timeSec: number,
	view: TimelineView,
	{ isGroupCollapsed = false }: Options,
	edge: Edge,
): ItemTrim {
	const unchanged = { project: origin, mainTrackShiftSec: 0 };
	const found = findItem(origin, clipId);
	if (!found) return unchanged;
	const { track, index, item } = found;
	const isMain = track === "videoClips";
	let [from, to] = edge.limits(item, track);
	if (areCaptions(item)) {
		const [roomFrom, roomTo] = captionsRoom(item, origin);
		from = Math.max(from, roomFrom);
		to = Math.min(to, roomTo);
	}
	if (!isMain && !isGroupCollapsed) {
		const others = origin[track].filter(
			(other) => other.clipId !== clipId && other.rowIndex === item.rowIndex,
		);
		const stop = edge.neighbour(item, others);
		if (stop >= itemEndSec(item)) to = Math.min(to, stop);
		else from = Math.max(from, stop);
	}
	if (from > to) return unchanged;

	const snappedTo = isMain
		? undefined
		: snapTrimEdge(item, origin[track], origin.videoClips, timeSec, view);
	const now = edge.now(item);
	const pixel = 1 / view.pixelsPerSecond;
	const wanted =
		snappedTo ??
		(Math.abs(timeSec - now) < pixel / 2
			? now
			: roundToPixel(timeSec, view.pixelsPerSecond));
	const time = Math.min(Math.max(wanted, from), to);
	if (time === now) return { ...unchanged, snappedTo };
	const trimmed = edge.trim(item, time);
	const items = origin[track].with(index, trimmed);
	if (!isMain)
		return {
			project: { ...origin, [track]: items },
			mainTrackShiftSec: 0,
			snappedTo,
		};
	return {
		project: withMainTrack(origin, items),
		mainTrackShiftSec: edge.shift(item, time),
	};
}

/** Texts, effects and pictures have no first frame that could stop them. */
function earliestStart(item: TimelineItem): number {
	const isBoundless =
		!item.isVideoOverlay &&
		(item.overlayId !== undefined ||
			item.captionCues !== undefined ||
			item.effectFilePath !== undefined ||
			item.tuneValues !== undefined);
	if (isBoundless) return 0;
	return item.startSec - item.trimStartSec / speedAtClipStart(item);
}

/** The item from a later or earlier moment of its source; all else stays on its content. */
function trimmedStart(item: TimelineItem, startSec: number): TimelineItem {
	const delta = startSec - item.startSec;
	const sourceDelta =
		delta > 0 ? sourceOffsetAt(item, delta) : delta * speedAtClipStart(item);
	const trimmed = {
		...setClipDuration(item, itemEndSec(item) - startSec),
		startSec,
		trimStartSec: item.trimStartSec + sourceDelta,
		speedSegments: shiftSpeedSegments(item.speedSegments, sourceDelta),
	};
	return atSameMoments(item, trimmed);
}
