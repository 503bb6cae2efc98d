import type { Size } from "../../render/placement.ts";
import type { Colors } from "../colors.ts";
import { partsOf } from "../parts/partsOf.ts";
import { clear, leastSpread, type UnlikeSky, usual } from "./unlikeSky.ts";
import { withoutClouds } from "./withoutClouds.ts";

/** The edge of a thing is so wide, in pixels: there, it mixes with what is behind it. */
const thingEdgePixels = 2;
/** Where there is less of a sky, nothing stands before it. */
const leastSky = 0.02;
/** Parts of a thing may look like the sky: so narrow ones belong to it. */
const narrowPixels = 8;

/**
 * How much of each place is a thing before the sky: a kite, a bird or a sail is unlike all that
 * the sky shows around it, while clouds are like each other. `model` is where a model sees a sky,
 * and `sky` where there may be any.
 */
export function thingsBeforeSky(
	colors: Colors,
	{ unlike, means }: UnlikeSky,
	model: Float32Array,
	sky: Float32Array,
): Float32Array {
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
	return wholeThings(withoutClouds(things, colors, model), colors, model);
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
				// Beyond the end of a row, the next one begins.
				let far =
					step === 1
						? Math.min(narrowPixels, width - 1 - (at % width))
						: narrowPixels;
				while (far > 1 && !own.has(at + far * step)) far--;
				for (let away = 1; away < far; away++) whole[at + away * step] = 1;
			}
	}
	return whole;
}

/** Where the largest value around a place is. */
function largestAround(
	values: Float32Array,
	{ width, height }: Size,
	place: number,
): number {
	const x = place % width;
	const y = Math.floor(place / width);
	const [left, right] = [
		Math.max(0, x - thingEdgePixels),
		Math.min(width - 1, x + thingEdgePixels),
	];
	let most = place;
	for (
		let row = Math.max(0, y - thingEdgePixels);
		row <= Math.min(height - 1, y + thingEdgePixels);
		row++
	)
		for (let at = row * width + left; at <= row * width + right; at++)
			if ((values[at] as number) > (values[most] as number)) most = at;
	return most;
}
