import { placeAt } from "../../mask/parts/areas.ts";
import { clearness } from "../../mask/parts/clearness.ts";
import { withoutEdge } from "../../mask/parts/withoutEdge.ts";
import type { Area, Size } from "../../render/placement.ts";
import type { Answer } from "../answers/outlinesAt.ts";
import type { Piece } from "./pieceAtPlace.ts";

/** So many places beside a picture's edge are none of an outline's own. */
const badEdgePixels = 2;
/** Of the half of its area that is in the middle, a thing fills at least so much: less is only what lies around it. */
const leastMiddle = 0.4;
/** A thing of which more than this is seen as the subject belongs to it; the others are somebody else's. */
const belongingShare = 0.6;

/** What fills an area, and whether it is the subject: of all answers the clearest one. */
export function thingInArea(
	area: Area,
	answers: readonly Answer[],
	subject: Float32Array,
): Piece | undefined {
	let best: Piece | undefined;
	let most = 0;
	for (const { mask, score } of answers) {
		const isMiddle = middleOf(area, mask);
		const thing = withoutEdge(mask, badEdgePixels);
		const { shares } = thing;
		let [size, likely, middle, filled] = [0, 0, 0, 0];
		for (const [at, share] of shares.entries()) {
			const isThing = share > 0.5;
			if (isMiddle(at)) {
				middle++;
				if (isThing) filled++;
			}
			if (!isThing) continue;
			size++;
			likely += subject[at] as number;
		}
		if (!size || filled < leastMiddle * middle) continue;
		const share = likely / size;
		const oneSided = Math.abs(2 * share - 1);
		const worth =
			score + clearness(thing) + filled / Math.max(1, middle) + 2 * oneSided;
		if (worth <= most) continue;
		most = worth;
		// Where some of it is none, the outline runs over what is behind.
		const verdict = share > belongingShare ? oneSided ** 2 : -1;
		best = { shares, verdict, isClear: true };
	}
	return best;
}

/** Tells the places that lie in the middle of an area. */
function middleOf({ left, top, width, height }: Area, size: Size) {
	return (at: number) => {
		const { x, y } = placeAt(at, size);
		return (
			Math.abs((x - left) / width - 0.5) < 0.25 &&
			Math.abs((y - top) / height - 0.5) < 0.25
		);
	};
}
