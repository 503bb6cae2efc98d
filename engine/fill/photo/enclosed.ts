import type { MaskPicture } from "../../mask/maskPicture.ts";
import { numberedParts } from "../../mask/parts/partsOf.ts";

/** Larger places than this share of what is covered are seen to be the ground. */
const largestPlaceShare = 0.05;

/** The small places that are covered all around, such as the last bit of ground between a thing and its shadow. */
export function enclosedBy({ width, height, alpha }: MaskPicture): MaskPicture {
	const isOpen = Array.from(alpha, (share) => share < 20);
	const { partAt, sizes } = numberedParts(width, isOpen);
	const covered = isOpen.filter((is) => !is).length;
	return {
		width,
		height,
		alpha: Uint8Array.from(partAt, (piece) =>
			(sizes[piece] ?? covered) < largestPlaceShare * covered ? 255 : 0,
		),
	};
}
