import type { RoughMask } from "../../mask/roughMask.ts";

/** Where a sky is so likely, there is one; and where it is as unlikely, there is none. */
export const sureSkyShare = 0.75;
/** How much likelier a place shows sky in a photo that has one than in any photo. */
const oddsOfSky = 8;
/** Where the sky ends is told by what is no farther beside it, in cells. */
const besideCells = 3;

/**
 * How likely each cell is sky once it is sure that the photo shows one: likelier than before, but
 * not below it, where water and snow look like it.
 */
export function likelySkyAboveGround({
	width,
	height,
	shares,
}: RoughMask): RoughMask {
	const rowOf = (at: number) => Math.floor(at / width);
	const lowest = Array.from({ length: width }, () => -1);
	for (const [at, share] of shares.entries())
		if (share > sureSkyShare) lowest[at % width] = rowOf(at);
	const ground = shares
		.subarray(-width)
		.filter((share) => share < 1 - sureSkyShare);
	// A balloon has nothing but sky around it.
	const hasGround = ground.length > width / 2;
	const horizon = lowest.map((_, x) =>
		Math.max(
			...lowest.slice(Math.max(0, x - besideCells), x + besideCells + 1),
		),
	);
	return {
		width,
		height,
		shares: shares.map((share, at) => {
			const isBelow = rowOf(at) > (horizon[at % width] as number);
			const odds = hasGround && isBelow ? 1 : oddsOfSky;
			return (odds * share) / (1 + (odds - 1) * share);
		}),
	};
}
