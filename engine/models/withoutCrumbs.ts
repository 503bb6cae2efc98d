import type { RoughMask } from "../mask/refineMask.ts";
import { piecesOf } from "./piecesOf.ts";

/** Where something is seen at all. */
const leastShare = 0.25;
/** Of the largest piece. */
const crumb = 0.15;

/** A mask without the small pieces that lie apart from all large ones. */
export function withoutCrumbs(mask: RoughMask): RoughMask {
	const { width, shares } = mask;
	const isThere = Array.from(shares, (share) => share >= leastShare);
	const { pieceOf, sizes } = piecesOf(width, isThere);
	const least = crumb * Math.max(0, ...sizes);
	return {
		...mask,
		shares: shares.map((share, at) =>
			(sizes[pieceOf[at] as number] ?? 0) < least ? 0 : share,
		),
	};
}
