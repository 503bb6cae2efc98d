import {
	itemEndSec,
	type OverlayPlacement,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { freePlace } from "../../../freePlace.ts";

const placeOf = ({ posX, posY, sizeW, sizeH }: OverlayPlacement) => ({
	left: posX,
	top: posY,
	right: posX + sizeW,
	bottom: posY + sizeH,
});

/** A new box as near to its place as it covers none of the items that are seen with it. */
export function besideOthers(
	box: OverlayPlacement,
	items: readonly TimelineItem[],
	[fromSec, toSec]: readonly [fromSec: number, toSec: number],
): OverlayPlacement {
	const taken = items
		.filter((item) => item.startSec < toSec && itemEndSec(item) > fromSec)
		.map(({ box }) => placeOf(box));
	if (!taken.length) return box;
	const { left: posX, top: posY } = freePlace(taken, placeOf(box));
	return { ...box, posX, posY };
}
