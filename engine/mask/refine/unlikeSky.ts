import { sizeWithin } from "../../render/placement.ts";
import { boxBlur } from "../boxBlur.ts";
import type { Colors } from "../colors.ts";
import { stretch } from "../stretch.ts";

/** A sky changes so slowly that its colours are measured this small, so far around each place. */
const measuredSide = 192;
const reachPixels = 10;
/** No sky is so even that smaller differences (their root) would count. */
export const leastSpread = 4e-4;
/** Less light than this share of what is usual around it comes from no sky. */
const darkShare = 0.5;
/** Colours that are so far from the others of a sky hardly count as its own. */
const rareDistance = 3;
const spreadTurns = 3;
/** So many times farther than the colours around it usually are, a place is none of them. */
export const [usual, clear] = [5, 8];
type Channel = Float32Array;
/** The mean of red, green and blue around each place, and how each two of them vary together. */
type Spread = [
	...[Channel, Channel, Channel],
	...[Channel, Channel, Channel, Channel, Channel, Channel],
];

export interface UnlikeSky {
	/** How far each colour is from those of the sky around it, by how much these differ themselves. */
	unlike: Float32Array;
	/** The sky's mean colour around each place. */
	means: Spread;
}

/** How unlike the sky each place of a picture is. `sky` is where a model sees it. */
export function unlikeSky(colors: Colors, sky: Float32Array): UnlikeSky {
	const size = sizeWithin(colors, measuredSide);
	const small = {
		...size,
		red: stretch(colors.red, colors, size),
		green: stretch(colors.green, colors, size),
		blue: stretch(colors.blue, colors, size),
	};
	const isSky = stretch(sky, colors, size).map((share) => +(share > 0.9));
	const light = usualLight(small, isSky);
	const isDark = darkness(small, light);
	const isBright = isSky.map((is, at) => (isDark[at] ? 0 : is));
	let spread = spreadOf(small, isBright);
	// What is in the sky must not count as its colours.
	for (let turn = 0; turn < spreadTurns; turn++) {
		const usualOnes = distances(small, spread).map(
			(value, at) =>
				(isBright[at] as number) * Math.min(1, (rareDistance / value) ** 2),
		);
		spread = spreadOf(small, usualOnes);
	}
	const large = spread.map((part) => stretch(part, size, colors)) as Spread;
	const dark = darkness(colors, stretch(light, size, colors));
	const unlike = distances(colors, large).map((value, at) =>
		Math.max(value, dark[at] as number),
	);
	return { unlike, means: large };
}

/** How light the sky is around each place: the lighter one is, the more it counts. */
function usualLight(colors: Colors, sky: Float32Array): Float32Array {
	const { width, height } = colors;
	const around = (values: Float32Array) =>
		boxBlur(values, width, height, 2 * reachPixels);
	const light = lightOf(colors).map((value, at) => value * (sky[at] as number));
	const all = around(light);
	return around(light.map((value) => value * value)).map(
		(sum, at) => sum / ((all[at] as number) + 1e-4),
	);
}

const lightOf = ({ red, green, blue }: Colors) =>
	red.map((value, at) =>
		Math.max(value, green[at] as number, blue[at] as number),
	);

/** Branches may cover half of a sky, but no cloud is as dark: so unlike it they are for that. */
const darkness = (colors: Colors, usualLights: Float32Array) =>
	lightOf(colors).map((value, at) => {
		const missing = darkShare - value / ((usualLights[at] as number) + 1e-4);
		return missing > 0 ? usual + ((clear - usual) * missing) / 0.1 : 0;
	});

function spreadOf(
	{ width, height, red, green, blue }: Colors,
	weights: Float32Array,
): Spread {
	const around = (values: Float32Array) =>
		boxBlur(
			boxBlur(values, width, height, reachPixels),
			width,
			height,
			reachPixels,
		);
	const all = around(weights);
	const mean = (values: Float32Array) =>
		around(values.map((value, at) => value * (weights[at] as number))).map(
			(sum, at) => sum / ((all[at] as number) + 1e-4),
		);
	const parts = [red, green, blue];
	const means = parts.map(mean);
	const away = parts.map((part, color) =>
		part.map((value, at) => value - (means[color]?.[at] as number)),
	) as [Float32Array, Float32Array, Float32Array];
	const together = (a: Float32Array, b: Float32Array) =>
		mean(a.map((value, at) => value * (b[at] as number)));
	const [r, g, b] = away;
	return [
		...means,
		...[together(r, r), together(r, g), together(r, b)],
		...[together(g, g), together(g, b), together(b, b)],
	] as unknown as Spread;
}

/** Each colour's distance from the mean one, in usual differences (after Mahalanobis). */
function distances({ red, green, blue }: Colors, spread: Spread): Float32Array {
	const [meanR, meanG, meanB, ...varying] = spread;
	const [redRed, redGreen, redBlue, greenGreen, greenBlue, blueBlue] = varying;
	return red.map((value, at) => {
		const r = value - (meanR[at] as number);
		const g = (green[at] as number) - (meanG[at] as number);
		const b = (blue[at] as number) - (meanB[at] as number);
		const rr = (redRed[at] as number) + leastSpread;
		const rg = redGreen[at] as number;
		const rb = redBlue[at] as number;
		const gg = (greenGreen[at] as number) + leastSpread;
		const gb = greenBlue[at] as number;
		const bb = (blueBlue[at] as number) + leastSpread;
		// The inverse of how they vary, by cofactors.
		const irr = gg * bb - gb * gb;
		const irg = gb * rb - rg * bb;
		const irb = rg * gb - gg * rb;
		const sum =
			r * (irr * r + 2 * irg * g + 2 * irb * b) +
			g * ((rr * bb - rb * rb) * g + 2 * (rb * rg - rr * gb) * b) +
			b * (rr * gg - rg * rg) * b;
		return Math.sqrt(Math.max(0, sum / (rr * irr + rg * irg + rb * irb)));
	});
}
