import {
	itemEndSec,
	type OverlayPlacement,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { freePlace } from "../../../freePlace.ts";

type Items = readonly TimelineItem[];
type Span = readonly [fromSec: number, toSec: number];

const placeOf = ({ posX, posY, sizeW, sizeH }: OverlayPlacement) => ({
	left: posX,
	top: posY,
	right: posX + sizeW,
	bottom: posY + sizeH,
});

const takenIn = (items: Items, [fromSec, toSec]: Span) =>
	items
		.filter((item) => item.startSec < toSec && itemEndSec(item) > fromSec)
		.map(({ box }) => placeOf(box));

/** Pictures that touch look like one. */
const apart = -0.04;

/**
 * A new box as near to its place as it covers none of the items that are seen with it. A
 * picture fills its box, words don't.
 */
export function besideOthers(
	box: OverlayPlacement,
	items: Items,
	span: Span,
	isPicture = false,
): OverlayPlacement {
	const taken = takenIn(items, span);
	if (!taken.length) return box;
	const margin = isPicture ? apart : undefined;
	const { left: posX, top: posY } = freePlace(taken, placeOf(box), { margin });
	return { ...box, posX, posY };
}

/** The same for words that only go straight up, and as far from the upper edge as from the lower. */
export function aboveOthers(
	box: OverlayPlacement,
	items: Items,
	span: Span,
): OverlayPlacement {
	const taken = takenIn(items, span);
	if (!taken.length) return box;
	const foot = placeOf(box);
	const room = { ...foot, top: 1 - foot.bottom };
	return { ...box, posY: freePlace(taken, foot, { room }).top };
}
