import { sizeWithin } from "../render/placement.ts";
import { boxBlur } from "./boxBlur.ts";
import { type Colors, readColors } from "./colors.ts";
import { type MaskPicture, readMask } from "./maskPicture.ts";
import { spreadColors } from "./spreadColors.ts";

interface OwnColors {
	/** The colours of what a mask covers, and of what surrounds it; each goes on beneath the other. */
	inside: Colors;
	outside: Colors;
	/** How near each place of the subject is to its edge. */
	edge: MaskPicture;
}

/** Colours change slowly enough beneath an edge to be worked out this small. */
const longestSide = 320;
/** So far beyond an edge, at that size, the colours of one side run into the other. */
const edgeWidth = 1;
/** Light from behind shines into hair: its own colour is only seen so much further inside. */
const shine = 3;
/** How much hair and other thin things count, which are nowhere sure. */
const thin = 1e-3;

/**
 * Where a mask is half see-through (hair, fur, a soft edge), a photo shows a mixture of two
 * colours. This tells both of them by what lies around, on the sure side of the edge.
 */
export function ownColors(
	photo: ImageBitmap,
	mask: OffscreenCanvas,
): OwnColors {
	const size = sizeWithin(photo, longestSide);
	const colors = readColors(photo, size);
	const shares = Float32Array.from(
		readMask(mask, size).alpha,
		(value) => value / 255,
	);
	const around = boxBlur(shares, size.width, size.height, edgeWidth);
	const deep = boxBlur(shares, size.width, size.height, shine * edgeWidth);
	const sure = (share: number) => Math.max(0, 4 * share - 3);
	return {
		inside: spreadColors(
			colors,
			shares.map((share, at) => sure(deep[at] as number) + thin * share),
		),
		outside: spreadColors(
			colors,
			shares.map(
				(share, at) => sure(1 - (around[at] as number)) + thin * (1 - share),
			),
		),
		edge: {
			...size,
			alpha: Uint8Array.from(deep, (share) => 255 * (1 - sure(share))),
		},
	};
}
