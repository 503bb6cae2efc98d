import type { TimelineItem } from "../../../project/timelineItem.ts";
import { laneHeight } from "../timeline/trackGroups.ts";

/** Where a block lies on its row; `left` and `width` follow from its times. */
export interface ItemPlace {
	top: number;
	/** Blocks of higher lanes lie over lower ones. */
	depth: number;
	/**
	 * How a folded row shows that a block lies over another one. A clip that is too narrow for
	 * a finger takes what it needs from those beside it.
	 */
	stacked?: "card" | "over" | "narrow";
}

const cardStep = 3;
/** A pile of more copies looks no higher, or it would leave its row. */
const mostSteps = 2;
const sameSec = 0.001;

const narrowestTarget = 24;
/** What a clip can spare for a narrow one beside it. */
const wideEnough = 2 * narrowestTarget;

const onMainTrack: ItemPlace = { top: 0, depth: 0 };
const betweenWideOnes: ItemPlace = { top: 0, depth: 1, stacked: "narrow" };

/** Places the clips of the main track, which have these widths. */
export function placeOnMainTrack(
	widths: readonly number[],
): (index: number) => ItemPlace {
	const spares = (width = wideEnough) => width >= wideEnough;
	return (index) =>
		(widths[index] ?? 0) < narrowestTarget &&
		spares(widths[index - 1]) &&
		spares(widths[index + 1])
			? betweenWideOnes
			: onMainTrack;
}

/** Places the items of a group: each in its lane, or all in one row when it is folded. */
export function placeInGroup(
	items: readonly TimelineItem[],
	isFocused: boolean,
): (item: TimelineItem) => ItemPlace {
	if (isFocused)
		return ({ rowIndex }) => ({ top: rowIndex * laneHeight, depth: 0 });
	const lowest = items.filter(({ rowIndex }) => rowIndex === 0);
	const hasTwin = (item: TimelineItem) =>
		lowest.some(
			({ startSec, durationSec }) =>
				Math.abs(startSec - item.startSec) < sameSec &&
				Math.abs(durationSec - item.durationSec) < sameSec,
		);
	return (item) => {
		const depth = item.rowIndex;
		if (!depth) return { top: 0, depth };
		return hasTwin(item)
			? {
					top: Math.min(depth, mostSteps) * cardStep,
					depth,
					stacked: "card",
				}
			: { top: 0, depth, stacked: "over" };
	};
}
