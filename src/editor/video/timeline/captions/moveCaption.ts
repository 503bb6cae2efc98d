import {
	changeItem,
	findItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import { itemEndSec } from "../../../../project/timelineItem.ts";
import type { ItemMove } from "../edits/moveItem.ts";
import { snapItemMove, type TimelineView } from "../snapping.ts";
import { laterCue, moveCue } from "./editCues.ts";

/**
 * The project while one caption is dragged to another time, always from the state at the start
 * of the drag. Those beside it make room, and all others stay where they are said.
 */
export function moveCaption(
	origin: ProjectState,
	clipId: string,
	overlayId: string,
	startSec: number,
	view: TimelineView,
): ItemMove {
	const { item } = findItem(origin, clipId) ?? {};
	const cue = item?.captionCues?.find((cue) => cue.overlayId === overlayId);
	if (!item?.captionCues || !cue) return { project: origin, overlaps: false };
	const beginSec = item.startSec - item.trimStartSec;
	const durationSec = cue.offsetEndSec - cue.offsetStartSec;
	const snap = snapItemMove({ ...item, durationSec }, [], startSec, view);
	// What follows on the lane, such as the captions of the next clip, keeps its place.
	const endSec = itemEndSec(item);
	const others = origin.textClips.filter(
		(other) => other !== item && other.rowIndex === item.rowIndex,
	);
	const earliest = others.map(itemEndSec).filter((end) => end <= item.startSec);
	const latest = others.map((it) => it.startSec).filter((it) => it >= endSec);
	const toSec = Math.max(
		Math.min(snap.startSec, Math.min(...latest) - durationSec),
		Math.max(0, ...earliest),
	);
	const cues = moveCue(item.captionCues, overlayId, toSec - beginSec);
	const moved = cues.find((cue) => cue.overlayId === overlayId) ?? cue;
	const fromSec = Math.min(item.startSec, beginSec + moved.offsetStartSec);
	const trimStartSec = fromSec - beginSec;
	return {
		project: changeItem(origin, clipId, (item) => ({
			...item,
			startSec: fromSec,
			durationSec: Math.max(endSec, beginSec + moved.offsetEndSec) - fromSec,
			trimStartSec: Math.max(0, trimStartSec),
			captionCues:
				trimStartSec < 0
					? cues.map((cue) => laterCue(cue, -trimStartSec))
					: cues,
		})),
		overlaps: false,
		snappedTo: toSec === snap.startSec ? snap.snappedTo : undefined,
	};
}
