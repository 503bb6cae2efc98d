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
/** Light from behind shines into hair: its own colour is only seen so much further inside … */
const shine = 3;
/** … and where the two sides differ in more than their brightness, as before a blue wall, so much. */
const colorfulShine = 6;
/** From the first on such a difference is seen, from the second on it counts in full. */
const colorfulness = [0.15, 0.3] as const;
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
	const outside = spreadColors(
		colors,
		shares.map(
			(share, at) => sure(1 - (around[at] as number)) + thin * (1 - share),
		),
	);
	const near = beneath(colors, shares, shine);
	const deep = beneath(colors, shares, colorfulShine);
	const isColorful = colorfulnessOf(outside, deep.inside);
	const mixed = (one: Float32Array, other: Float32Array) =>
		one.map(
			(value, at) =>
				value + (isColorful[at] as number) * ((other[at] as number) - value),
		);
	return {
		inside: {
			...size,
			red: mixed(near.inside.red, deep.inside.red),
			green: mixed(near.inside.green, deep.inside.green),
			blue: mixed(near.inside.blue, deep.inside.blue),
		},
		outside,
		edge: {
			...size,
			alpha: Uint8Array.from(
				mixed(near.edge, deep.edge),
				(share) => 255 * share,
			),
		},
	};
}

const sure = (share: number) => Math.max(0, 4 * share - 3);

/** The colours of a subject that are seen so far inside of its edge, and how near that is. */
function beneath(colors: Colors, shares: Float32Array, depth: number) {
	const deep = boxBlur(shares, colors.width, colors.height, depth);
	return {
		inside: spreadColors(
			colors,
			shares.map((share, at) => sure(deep[at] as number) + thin * share),
		),
		edge: deep.map((share) => 1 - sure(share)),
	};
}

/** How much two pictures differ in more than their brightness, from 0 to 1. */
function colorfulnessOf(one: Colors, other: Colors): Float32Array {
	const [from, to] = colorfulness;
	return one.red.map((_, at) => {
		const [red, green, blue] = ([one.red, one.green, one.blue] as const).map(
			(part, place) =>
				(part[at] as number) -
				([other.red, other.green, other.blue][place]?.[at] as number),
		) as [number, number, number];
		const mean = (red + green + blue) / 3;
		const much = Math.hypot(red - mean, green - mean, blue - mean);
		return Math.min(1, Math.max(0, (much - from) / (to - from)));
	});
}
