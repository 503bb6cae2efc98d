import type { RoughMask } from "../roughMask.ts";
import { numberedParts } from "./partsOf.ts";

/** Up to here a place counts as a hole. */
const mostShare = 0.6;

/**
 * Closes the holes in a mask that another look at the picture does not confirm: a badge or a
 * glove, but not what is seen between an arm and the body. `subject` has the mask's size.
 */
export function withoutHoles(
	mask: RoughMask,
	subject: Float32Array,
): RoughMask {
	const { width, height, shares } = mask;
	const isHole = Array.from(shares, (share) => share < mostShare);
	const { partAt, sizes } = numberedParts(width, isHole);
	const covered = sizes.map(() => 0);
	const isOpen = sizes.map(() => false);
	for (const [at, piece] of partAt.entries()) {
		if (piece === -1) continue;
		const [x, y] = [at % width, Math.floor(at / width)];
		if (!x || !y || x === width - 1 || y === height - 1) isOpen[piece] = true;
		covered[piece] = (covered[piece] as number) + (subject[at] as number);
	}
	const isClosed = sizes.map(
		(size, piece) => !isOpen[piece] && (covered[piece] as number) > size / 2,
	);
	return {
		...mask,
		shares: shares.map((share, at) =>
			isClosed[partAt[at] as number] ? 1 : share,
		),
	};
}
