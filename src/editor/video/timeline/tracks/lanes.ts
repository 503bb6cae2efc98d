import {
	itemEndSec,
	roundingSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";

type Items = readonly TimelineItem[];

const lastLane = 99;
interface Span {
	startSec: number;
	endSec: number;
}

function isLaneFree(items: Items, lane: number, { startSec, endSec }: Span) {
	return !items.some(
		(item) =>
			item.rowIndex === lane &&
			startSec < itemEndSec(item) - roundingSec &&
			item.startSec < endSec - roundingSec,
	);
}

/** The first lane where nothing overlaps the time between two moments. */
export function firstFreeTrackRow(
	items: Items,
	startSec: number,
	endSec: number,
): number {
	let lane = 0;
	while (lane < lastLane && !isLaneFree(items, lane, { startSec, endSec }))
		lane++;
	return lane;
}

/** Numbers the used lanes 0, 1, 2, ... in their order. */
export function compactOverlayLanes(items: Items): Items {
	const lanes = [...new Set(items.map((item) => item.rowIndex))].sort(
		(a, b) => a - b,
	);
	if (lanes.every((lane, at) => lane === at)) return items;
	return items.map((item) => ({
		...item,
		rowIndex: lanes.indexOf(item.rowIndex),
	}));
}

/**
 * What a change has laid over another item of its lane takes the first free one, where a finger
 * reaches it; what stood there before stays.
 */
export function withoutOverlaps(before: Items, after: Items): Items {
	const stood = new Map(before.map((item) => [item.clipId, item]));
	const isMoved = (item: TimelineItem) => {
		const was = stood.get(item.clipId);
		return (
			was?.startSec !== item.startSec ||
			was.durationSec !== item.durationSec ||
			was.rowIndex !== item.rowIndex
		);
	};
	const moved = after
		.filter(isMoved)
		.sort((a, b) => a.rowIndex - b.rowIndex || a.startSec - b.startSec);
	if (!moved.length && after.length === before.length) return after;
	const placed = after.filter((item) => !isMoved(item));
	for (const item of moved) {
		const span = { startSec: item.startSec, endSec: itemEndSec(item) };
		const rowIndex = isLaneFree(placed, item.rowIndex, span)
			? item.rowIndex
			: firstFreeTrackRow(placed, span.startSec, span.endSec);
		placed.push(rowIndex === item.rowIndex ? item : { ...item, rowIndex });
	}
	const now = new Map(placed.map((item) => [item.clipId, item]));
	const items = after.map((item) => now.get(item.clipId) ?? item);
	return compactOverlayLanes(
		items.every((item, at) => item === after[at]) ? after : items,
	);
}

/** The next free lane above (-1) or below (1) the item's own; its own when there is none. */
export function nextFreeLane(
	items: Items,
	item: TimelineItem,
	step: 1 | -1,
): number {
	const others = items.filter(({ clipId }) => clipId !== item.clipId);
	const span = { startSec: item.startSec, endSec: itemEndSec(item) };
	const lowest = others.length
		? Math.max(...others.map(({ rowIndex }) => rowIndex)) + 1
		: 0;
	for (
		let lane = item.rowIndex + step;
		lane >= 0 && lane <= Math.max(lowest, item.rowIndex);
		lane += step
	)
		if (isLaneFree(others, lane, span)) return lane;
	return item.rowIndex;
}
