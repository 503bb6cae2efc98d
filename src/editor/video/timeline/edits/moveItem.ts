import { areCaptions } from "../../../../project/captions.ts";
import {
	findItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import { itemEndSec } from "../../../../project/timelineItem.ts";
import {
	compactOverlayLanes,
	nextFreeLane,
	withoutOverlaps,
} from "../tracks/lanes.ts";
import { mainTrackEnd } from "../tracks/mainTrack.ts";
import { snapItemMove, type TimelineView } from "../tracks/snapping.ts";

export interface ItemMove {
	project: ProjectState;
	/** The item lies over another one of its lane: letting go puts it back. */
	overlaps: boolean;
	/** What attracted the item; a new value is worth a light tick. */
	snappedTo?: number;
}

/** No effect or filter is moved or pulled past the end of the main track. */
export function latestEnd(
	project: ProjectState,
	track: keyof ProjectState,
): number {
	const bounded = track === "effectClips" || track === "filterClips";
	return bounded && project.videoClips.length
		? mainTrackEnd(project)
		: Number.POSITIVE_INFINITY;
}

/**
 * The project while an item is dragged sideways, always from the state at the start of
 * the drag. Clips of the main track and captions keep their place. In a collapsed group
 * items may lie over each other.
 */
export function moveItem(
	origin: ProjectState,
	clipId: string,
	startSec: number,
	view: TimelineView,
	{ isGroupCollapsed = false } = {},
): ItemMove {
	const found = findItem(origin, clipId);
	if (!found || found.track === "videoClips" || areCaptions(found.item))
		return { project: origin, overlaps: false };
	const { track, index, item } = found;
	const snap = snapItemMove(item, origin[track], startSec, view);
	const latestStart = latestEnd(origin, track) - item.durationSec;
	const moved = {
		...item,
		startSec: Math.max(item.minStartSec, Math.min(snap.startSec, latestStart)),
	};
	const overlaps =
		!isGroupCollapsed &&
		origin[track].some(
			(other) =>
				other.clipId !== clipId &&
				other.rowIndex === item.rowIndex &&
				moved.startSec < itemEndSec(other) &&
				other.startSec < itemEndSec(moved),
		);
	return {
		project: { ...origin, [track]: origin[track].with(index, moved) },
		overlaps,
		snappedTo: snap.snappedTo,
	};
}

/** Moves an item one free lane up (-1) or down (1). */
export function stepItemLane(
	project: ProjectState,
	clipId: string,
	step: 1 | -1,
): ProjectState {
	const found = findItem(project, clipId);
	if (!found) return project;
	const { track, index, item } = found;
	const rowIndex = nextFreeLane(project[track], item, step);
	if (rowIndex === item.rowIndex) return project;
	return {
		...project,
		[track]: project[track].with(index, { ...item, rowIndex }),
	};
}

/**
 * The project after the finger lifts: back to the start of the drag on an overlap. In a
 * collapsed group the item takes a lane of its own.
 */
export function dropItem(
	origin: ProjectState,
	move: Pick<ItemMove, "project" | "overlaps">,
	clipId: string,
): ProjectState {
	const project = move.overlaps ? origin : move.project;
	const track = findItem(project, clipId)?.track;
	if (!track || track === "videoClips") return project;
	const items = withoutOverlaps(origin[track], project[track]);
	return { ...project, [track]: compactOverlayLanes(items) };
}
