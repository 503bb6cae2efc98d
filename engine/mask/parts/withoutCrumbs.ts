import type { RoughMask } from "../roughMask.ts";
import { numberedParts } from "./partsOf.ts";

/** Where something is seen at all. */
const leastVisibleShare = 0.25;
/** Of the largest piece. */
const crumbShare = 0.15;

/** A mask without the small pieces that lie apart from all large ones. */
export function withoutCrumbs(mask: RoughMask): RoughMask {
	const { width, shares } = mask;
	const isThere = Array.from(shares, (share) => share >= leastVisibleShare);
	const { partAt, sizes } = numberedParts(width, isThere);
	const least = crumbShare * Math.max(0, ...sizes);
	return {
		...mask,
		shares: shares.map((share, at) =>
			(sizes[partAt[at] as number] ?? 0) < least ? 0 : share,
		),
	};
}
