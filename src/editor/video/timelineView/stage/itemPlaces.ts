import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { laneHeight } from "../../timeline/tracks/trackGroups.ts";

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
	/** Where the button lies that tells how the clip before passes into this one. */
	cut?: { left: number; width: number };
}

const cardStep = 3;
/** A pile of more copies looks no higher, or it would leave its row. */
const mostSteps = 2;
const sameSec = 0.001;

const narrowestTarget = 24;
/** What a clip can spare for a narrow one beside it. */
const wideEnough = 2 * narrowestTarget;

const widestCut = 40;
const leastCut = 10;
/** Half of what a narrow clip takes. */
const narrowReach = 16;

/** Places the clips of the main track, which have these widths. */
export function placeOnMainTrack(
	widths: readonly number[],
): (index: number) => ItemPlace {
	const spares = (width = wideEnough) => width >= wideEnough;
	const isNarrow = (index: number) =>
		(widths[index] ?? narrowestTarget) < narrowestTarget &&
		spares(widths[index - 1]) &&
		spares(widths[index + 1]);
	return (index) => ({
		top: 0,
		...(isNarrow(index) ? { depth: 1, stacked: "narrow" } : { depth: 0 }),
		cut: placeOfCut(widths[index - 1], widths[index] ?? 0, {
			isAfterNarrow: isNarrow(index - 1),
			isBeforeNarrow: isNarrow(index),
		}),
	});
}

/** Half of each clip is left to be tapped itself; beside a narrow one all that it takes. */
function placeOfCut(
	before: number | undefined,
	width: number,
	{ isAfterNarrow = false, isBeforeNarrow = false },
): ItemPlace["cut"] {
	if (before === undefined) return undefined;
	const within = (room: number, most: number) =>
		Math.max(leastCut, Math.min(room, most));
	const besideNarrow = (wide: number) =>
		within(wide / 2 - narrowReach, widestCut / 2);
	if (isAfterNarrow)
		return { left: narrowReach - before / 2, width: besideNarrow(width) };
	if (isBeforeNarrow) {
		const cut = besideNarrow(before);
		return { left: width / 2 - narrowReach - cut, width: cut };
	}
	const cut = within(Math.min(before, width) / 2, widestCut);
	return { left: -cut / 2, width: cut };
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
