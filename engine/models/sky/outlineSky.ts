import { withoutEdge } from "../../mask/parts/withoutEdge.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import type { Size } from "../../render/placement.ts";
import { outlineAt } from "../answers/outlinesAt.ts";
import type { Models } from "../models.ts";
import { agreedSky } from "./agreedSky.ts";
import { likelySkyAboveGround, sureSkyShare } from "./likelySkyAboveGround.ts";
import { doubtful } from "./withoutDoubt.ts";

/** A photo with less sky has none, nor has one that shows it between leaves only. */
const leastSkyShare = 0.012;
/** So many places tell the model what is sky, and what is not. */
const mostPlaces = { places: 8, others: 6 };
/** So often it is told where it was wrong, by so many places of each kind. */
const mostTurns = 3;
const placesAtOnce = 3;
/** At a picture's very edge the model is no good: so many of its places. */
const badEdgePixels = 3;

/**
 * With more doubt, a new sky would end in blots. Doubt at an edge, of which branches have many, is
 * less than doubt with nothing but doubt around it.
 */
const mostDoubt = 0.14;
const doubtInside = 16;

interface Cell {
	x: number;
	y: number;
}

/** What the model takes for one thing with the likeliest places, asked until both agree. */
export async function outlineSky(
	picture: Size,
	features: Float32Array,
	anywhere: RoughMask,
	models: Models,
): Promise<RoughMask | undefined> {
	const whole = cellsOf(anywhere, (each) => each > sureSkyShare);
	if (whole.length < leastSkyShare * anywhere.shares.length) return undefined;
	const likely = likelySkyAboveGround(anywhere);
	const places = spreadOut(whole, mostPlaces.places);
	const others = spreadOut(
		cellsOf(likely, (each) => each < 1 - sureSkyShare),
		mostPlaces.others,
	);
	const place = ({ x, y }: Cell) => ({
		x: (x + 0.5) / likely.width,
		y: (y + 0.5) / likely.height,
	});
	for (let turn = 0; ; turn++) {
		const part = withoutEdge(
			await outlineAt(
				picture,
				features,
				places.map(place),
				others.map(place),
				models,
			),
			badEdgePixels,
		);
		const seen = stretch(part.shares, part, likely);
		const missing = cellsOf(
			likely,
			(each, at) => each > 0.5 && (seen[at] as number) < 0.5,
		);
		const wrong = cellsOf(
			likely,
			(each, at) => each < 1 - sureSkyShare && (seen[at] as number) > 0.5,
		);
		if (turn === mostTurns || !(missing.length + wrong.length))
			return agreedSky(part, likely);
		places.push(...spreadOut(missing, placesAtOnce));
		others.push(...spreadOut(wrong, placesAtOnce));
	}
}

/** Whether much of a sky may as well be none. */
export function isVague(mask: RoughMask): boolean {
	const sky = mask.shares.filter((share) => share > 0.5);
	const isDoubtful = (share: number) =>
		share > doubtful.least && share < doubtful.most;
	const doubt =
		mask.shares.filter(isDoubtful).length +
		doubtInside * cellsOf(mask, isDoubtful).length;
	return doubt > mostDoubt * sky.length;
}

/** Those whose neighbours are the same. */
function cellsOf(
	{ width, height, shares }: RoughMask,
	is: (share: number, at: number) => boolean,
): Cell[] {
	const inside: Cell[] = [];
	const isAt = (x: number, y: number) =>
		x < 0 ||
		y < 0 ||
		x >= width ||
		y >= height ||
		is(shares[y * width + x] as number, y * width + x);
	for (let y = 0; y < height; y++)
		for (let x = 0; x < width; x++) {
			const around = [-1, 0, 1].every((down) =>
				[-1, 0, 1].every((across) => isAt(x + across, y + down)),
			);
			if (around) inside.push({ x, y });
		}
	return inside;
}

/** Some of them, each as far from the others as possible. */
function spreadOut(from: readonly Cell[], count: number): Cell[] {
	const chosen: Cell[] = [];
	const distances = from.map(() => Number.POSITIVE_INFINITY);
	let next = from[from.length >> 1];
	while (next && chosen.length < count) {
		chosen.push(next);
		let farthest = 0;
		for (const [at, { x, y }] of from.entries()) {
			const { x: toX, y: toY }: Cell = chosen.at(-1) as Cell;
			const distance = Math.min(
				distances[at] as number,
				Math.hypot(x - toX, y - toY),
			);
			distances[at] = distance;
			if (distance > (distances[farthest] as number)) farthest = at;
		}
		// Neighbours tell nothing new.
		next = (distances[farthest] as number) > 2 ? from[farthest] : undefined;
	}
	return chosen;
}
