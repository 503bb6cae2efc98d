import { type Size, sizeWithin } from "../render/placement.ts";
import { boxBlur } from "./boxBlur.ts";
import type { Colors } from "./colors.ts";
import { partsOf } from "./partsOf.ts";
import { stretch } from "./stretch.ts";

/** A sky changes so slowly that its colours are measured this small, so far around each place. */
const measured = 192;
const reach = 10;
/** No sky is so even that smaller differences (their root) would count. */
const leastSpread = 4e-4;
/** Less light than this share of what is usual around it comes from no sky. */
const dark = 0.5;
/** Colours that are so far from the others of a sky hardly count as its own. */
const rare = 3;
const turns = 3;
/** So many times farther than the colours around it usually are, a place is none of them. */
const [usual, clear] = [5, 8];
/** The edge of a thing is so wide, in pixels: there, it mixes with what is behind it. */
const edge = 2;
/** Where there is less of a sky, nothing stands before it. */
const leastSky = 0.02;
/** Parts of a thing may look like the sky: so narrow ones belong to it. */
const narrow = 8;

/**
 * How much of each place is a thing before the sky: a kite, a bird or a sail is unlike all that
 * the sky shows around it, while clouds are like each other. `model` is where a model sees a sky,
 * and `sky` where there may be any.
 */
export function standOut(
	colors: Colors,
	model: Float32Array,
	sky: Float32Array,
): Float32Array {
	const { unlike, means } = unlikeness(colors, model);
	const { red, green, blue } = colors;
	const things = unlike.map((value, at) => {
		if ((sky[at] as number) < leastSky) return 0;
		const core = largestAround(unlike, colors, at);
		const isThing = clearly(unlike[core] as number);
		if (!isThing) return 0;
		const [meanR, meanG, meanB] = means;
		const r = (red[at] as number) - (meanR[at] as number);
		const g = (green[at] as number) - (meanG[at] as number);
		const b = (blue[at] as number) - (meanB[at] as number);
		const coreR = (red[core] as number) - (meanR[at] as number);
		const coreG = (green[core] as number) - (meanG[at] as number);
		const coreB = (blue[core] as number) - (meanB[at] as number);
		const length = coreR ** 2 + coreG ** 2 + coreB ** 2 + 1e-6;
		const along = (r * coreR + g * coreG + b * coreB) / length;
		const share = Math.min(1, Math.max(0, along));
		const rest = Math.hypot(
			r - share * coreR,
			g - share * coreG,
			b - share * coreB,
		);
		// What is no mixture of the two is another part of the thing.
		const other = clearly(rest / Math.sqrt(leastSpread));
		return isThing * Math.max(share, Math.min(other, clearly(value)));
	});
	return wholeThings(things, colors, model);
}

const clearly = (unlike: number) =>
	Math.min(1, Math.max(0, (unlike - usual) / (clear - usual)));

/** Fills the gaps in what has nothing but sky around it. */
function wholeThings(
	things: Float32Array,
	{ width, height }: Size,
	sky: Float32Array,
): Float32Array {
	const whole = things.slice();
	for (const { places } of partsOf({ width, height, shares: things })) {
		if (places.some((at) => (sky[at] as number) < 0.5)) continue;
		const own = new Set(places);
		for (const at of places)
			for (const step of [1, width]) {
				let far = narrow;
				while (far > 1 && !own.has(at + far * step)) far--;
				for (let away = 1; away < far; away++) whole[at + away * step] = 1;
			}
	}
	return whole;
}

type Channel = Float32Array;
/** The mean of red, green and blue around each place, and how each two of them vary together. */
type Spread = [
	...[Channel, Channel, Channel],
	...[Channel, Channel, Channel, Channel, Channel, Channel],
];

/** How far each colour is from those of the sky around it, by how much these differ themselves. */
function unlikeness(colors: Colors, sky: Float32Array) {
	const size = sizeWithin(colors, measured);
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
	for (let turn = 0; turn < turns; turn++) {
		const usualOnes = distances(small, spread).map(
			(value, at) =>
				(isBright[at] as number) * Math.min(1, (rare / value) ** 2),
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
		boxBlur(values, width, height, 2 * reach);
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
		const missing = dark - value / ((usualLights[at] as number) + 1e-4);
		return missing > 0 ? usual + ((clear - usual) * missing) / 0.1 : 0;
	});

function spreadOf(
	{ width, height, red, green, blue }: Colors,
	weights: Float32Array,
): Spread {
	const around = (values: Float32Array) =>
		boxBlur(boxBlur(values, width, height, reach), width, height, reach);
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

/** Where the largest value around a place is. */
function largestAround(
	values: Float32Array,
	{ width, height }: Size,
	place: number,
): number {
	const x = place % width;
	const y = Math.floor(place / width);
	const [left, right] = [Math.max(0, x - edge), Math.min(width - 1, x + edge)];
	let most = place;
	for (
		let row = Math.max(0, y - edge);
		row <= Math.min(height - 1, y + edge);
		row++
	)
		for (let at = row * width + left; at <= row * width + right; at++)
			if ((values[at] as number) > (values[most] as number)) most = at;
	return most;
}
