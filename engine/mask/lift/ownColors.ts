import { type Size, sizeWithin } from "../../render/placement.ts";
import { boxBlur } from "../boxBlur.ts";
import { type Colors, readColors } from "../colors.ts";
import { type MaskPicture, readMask } from "../maskPicture.ts";
import { spreadColors } from "../spreadColors.ts";
import { stretch } from "../stretch.ts";
import { matchColors } from "./matchColors.ts";

interface OwnColors {
	/** The colours of what a mask covers, and of what surrounds it; each goes on beneath the other. */
	inside: Colors;
	outside: Colors;
	/** How near each place of the subject is to its edge. */
	edge: MaskPicture;
}

/** Colours change slowly enough beneath an edge to be worked out this small. */
const longestSide = 320;
/** Whether they are colourful is seen in even smaller pictures. */
const roughSide = 64;
/** So far beyond an edge, at that size, the colours of one side run into the other. */
const edgePlaces = 1;
/** Light from behind shines into hair: its own colour is only seen so much further inside … */
const shinePlaces = 3;
/** … and where the two sides differ in more than their brightness, as before a blue wall, so much. */
const colorfulShinePlaces = 6;
/** From the first on such a difference is seen, from the second on it counts in full. */
const colorfulness = [0.15, 0.3] as const;
/** How much hair and other thin things count, which are nowhere sure. */
const thinWeight = 1e-3;

/**
 * Where a mask is half see-through (hair, fur, a soft edge), a photo shows a mixture of two
 * colours. This tells both of them by what lies around, on the sure side of the edge.
 */
export function ownColors(
	photo: ImageBitmap,
	mask: OffscreenCanvas,
): OwnColors {
	const size = sizeWithin(photo, longestSide);
	const { colors, shares, outside } = surroundingsOf(photo, mask, size);
	const near = boxBlur(shares, size.width, size.height, shinePlaces);
	const deep = boxBlur(shares, size.width, size.height, colorfulShinePlaces);
	const isColorful = colorfulnessOf(photo, mask, size);
	/** How surely the colour of each place is the subject's own. */
	const own = near.map((share, at) => {
		const usually = sure(share);
		const less = sure(deep[at] as number) - usually;
		return usually + (isColorful[at] as number) * less;
	});
	const inside = spreadColors(
		colors,
		shares.map((share, at) => (own[at] as number) + thinWeight * share),
	);
	const inner = boxBlur(shares, size.width, size.height, edgePlaces).map(sure);
	matchColors(inside, { colors, outside, shares, own, inner });
	return {
		inside,
		outside,
		edge: {
			...size,
			alpha: Uint8Array.from(own, (share) => 255 * (1 - share)),
		},
	};
}

const sure = (share: number) => Math.max(0, 4 * share - 3);

/** What a photo shows around a mask, and what it needs to know that. */
function surroundingsOf(photo: ImageBitmap, mask: OffscreenCanvas, size: Size) {
	const colors = readColors(photo, size);
	const shares = Float32Array.from(
		readMask(mask, size).alpha,
		(value) => value / 255,
	);
	const around = boxBlur(shares, size.width, size.height, edgePlaces);
	const outside = spreadColors(
		colors,
		shares.map(
			(share, at) =>
				sure(1 - (around[at] as number)) + thinWeight * (1 - share),
		),
	);
	return { colors, shares, outside };
}

/** How much the two sides of a mask differ in more than their brightness, from 0 to 1. */
function colorfulnessOf(
	photo: ImageBitmap,
	mask: OffscreenCanvas,
	size: Size,
): Float32Array {
	const rough = sizeWithin(photo, roughSide);
	const { colors, shares, outside } = surroundingsOf(photo, mask, rough);
	const deep = boxBlur(shares, rough.width, rough.height, 1);
	const inside = spreadColors(
		colors,
		shares.map((share, at) => sure(deep[at] as number) + thinWeight * share),
	);
	const [from, to] = colorfulness;
	const colorful = shares.map((_, at) => {
		const of = (name: "red" | "green" | "blue") =>
			(outside[name][at] as number) - (inside[name][at] as number);
		const [red, green, blue] = [of("red"), of("green"), of("blue")];
		const mean = (red + green + blue) / 3;
		const much = Math.hypot(red - mean, green - mean, blue - mean);
		return Math.min(1, Math.max(0, (much - from) / (to - from)));
	});
	return stretch(colorful, rough, size);
}
