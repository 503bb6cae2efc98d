import { captionSpan, saidAtSec } from "../../../../project/captions.ts";
import {
	changeItem,
	findItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import { itemEndSec } from "../../../../project/timelineItem.ts";
import { captionsRoom } from "../captions/captionsInTurn.ts";
import { moveAmong, showing } from "../captions/editCaptions.ts";
import { snapItemMove, type TimelineView } from "../tracks/snapping.ts";
import type { ItemMove } from "./moveItem.ts";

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
	const whole = item?.captionCues?.find(
		(caption) => caption.overlayId === overlayId,
	);
	const span = item && whole && captionSpan(item, whole);
	if (!item?.captionCues || !span) return { project: origin, overlaps: false };
	const beginSec = saidAtSec(item, 0);
	// Only what is seen of it moves.
	const caption = {
		...whole,
		offsetStartSec: span[0] - beginSec,
		offsetEndSec: span[1] - beginSec,
	};
	const captions = item.captionCues.with(
		item.captionCues.indexOf(whole),
		caption,
	);
	const durationSec = span[1] - span[0];
	const snap = snapItemMove({ ...item, durationSec }, [], startSec, view);
	// What follows on the lane, such as the captions of the next clip, keeps its place.
	const endSec = itemEndSec(item);
	const others = origin.textClips.filter(
		(other) => other !== item && other.rowIndex === item.rowIndex,
	);
	const earliest = others.map(itemEndSec).filter((end) => end <= item.startSec);
	const latest = others.map((it) => it.startSec).filter((it) => it >= endSec);
	const [roomFromSec, roomToSec] = captionsRoom(item, origin);
	const toSec = Math.max(
		Math.min(snap.startSec, Math.min(roomToSec, ...latest) - durationSec),
		Math.max(roomFromSec, ...earliest),
	);
	const placed = moveAmong(captions, overlayId, toSec - beginSec);
	const moved = placed.find((it) => it.overlayId === overlayId) ?? caption;
	const fromSec = beginSec + moved.offsetStartSec;
	return {
		project: changeItem(origin, clipId, (item) =>
			showing(item, placed, [fromSec, beginSec + moved.offsetEndSec]),
		),
		overlaps: false,
		snappedTo: toSec === snap.startSec ? snap.snappedTo : undefined,
	};
}
