import type { Raster } from "../../../engine/fill/raster.ts";
import { boxBlur } from "../../../engine/mask/boxBlur.ts";
import { partsOf } from "./partsOf.ts";

/** What scratches and dust leave of a print is brighter than all around, and thinner than this twice. */
const thin = 7;
/** So much brighter at least, from 0 to 255, and by the texture around … */
const leastLight = 13;
const leastBeside = 3.4;
const beside = 24;
/** … and so much more for dust, as eyes and pearls shine, too. */
const leastDust = 40;
const smoothest = 20;
const largestDust = 220;
/** By the longer side. */
const shortestScratch = 0.035;
const widestScratch = 10;
const hairline = 4.5;
/** Under a scratch lies white paper: brighter than so much of the picture, all along … */
const darkerShare = 0.9;
/** … and mostly brighter than what was printed, unlike whiskers and wires … */
const printedShare = 0.99;
const barePaper = 8;
const whitest = 235;
/** … unless it runs over dark and bright things alike. */
const leastCrossed = 13;
const mostUneven = 45;
/** … and has hardly more colour than the whole print, unlike lids, lips and golden chains. */
const palest = 45;

/**
 * Finds the scratches and the dust of an old print: 1 for each such pixel. It looks at a picture
 * whose longer side has 1200 to 1600 pixels, or fewer where there are no more.
 */
export function findScratches({ width, height, data }: Raster): Uint8Array {
	const light = new Float32Array(width * height);
	for (let at = 0; at < light.length; at++)
		light[at] =
			0.3 * (data[at * 4] as number) +
			0.59 * (data[at * 4 + 1] as number) +
			0.11 * (data[at * 4 + 2] as number);
	const cast = castOf(data);
	const colorAt = (at: number) => {
		const own = cast.map((value, color) => (data[at * 4 + color] ?? 0) - value);
		return Math.max(...own) - Math.min(...own);
	};
	const without = most(least(light, width, height), width, height);
	const above = light.map((value, at) => value - (without[at] as number));
	const usual = boxBlur(above, width, height, beside);
	const isOpen = Uint8Array.from(above, (value, at) =>
		value > Math.max(leastLight, leastBeside * (usual[at] as number)) ? 1 : 0,
	);
	const sorted = light.filter((_, at) => at % 97 === 0).sort();
	const paper = sorted[Math.floor(darkerShare * sorted.length)] as number;
	const usualLight = sorted[sorted.length >> 1] as number;
	const thick = without.filter((_, at) => at % 97 === 0).sort();
	const printed = thick[Math.floor(printedShare * thick.length)] as number;
	const bare = Math.min(whitest, printed + barePaper);
	const found = new Uint8Array(light.length);
	const longest = Math.max(width, height);
	for (const part of partsOf(isOpen, width)) {
		const { length, spread } = shapeOf(part, width);
		const mean = (values: Float32Array) =>
			part.reduce((sum, at) => sum + (values[at] as number), 0) / part.length;
		const deviation = (values: Float32Array) => {
			const middle = mean(values);
			const squares = part.map((at) => ((values[at] as number) - middle) ** 2);
			return Math.sqrt(squares.reduce((a, b) => a + b) / part.length);
		};
		const bright = mean(light);
		const uneven = deviation(light);
		const color = part.reduce((sum, at) => sum + colorAt(at), 0) / part.length;
		if (color > palest) continue;
		const lights = Float32Array.from(part, (at) => light[at] as number).sort();
		const isBare = (lights[Math.floor(0.9 * lights.length)] as number) > bare;
		if (!isBare && deviation(without) < leastCrossed) continue;
		const isStraight = spread < 0.06 * length + 2;
		const isLong = length > shortestScratch * longest;
		const thickness = part.length / length;
		const isScratch =
			isLong &&
			uneven < mostUneven &&
			(bright > paper
				? thickness < widestScratch * (isStraight ? 1 : 2)
				: // A hair's breadth of paper is never quite white.
					isStraight &&
					length > 2 * shortestScratch * longest &&
					thickness < hairline &&
					bright > usualLight);
		const peak = (values: Float32Array) =>
			part.reduce((most, at) => Math.max(most, values[at] as number), 0);
		const isDust =
			part.length > 2 &&
			part.length < largestDust &&
			peak(above) > leastDust &&
			peak(light) > paper &&
			mean(usual) < smoothest;
		if (isScratch || isDust) for (const at of part) found[at] = 1;
	}
	return found;
}

/** The mean colour of a picture. */
function castOf(data: Uint8ClampedArray): number[] {
	const sums = [0, 0, 0];
	for (let at = 0; at < data.length; at += 4)
		for (let color = 0; color < 3; color++)
			(sums[color] as number) += data[at + color] as number;
	return sums.map((sum) => (4 * sum) / data.length);
}

/** The least value within `thin` of each one; `most` gives the largest. */
const least = (values: Float32Array, width: number, height: number) =>
	extreme(values, width, height, Math.min);
const most = (values: Float32Array, width: number, height: number) =>
	extreme(values, width, height, Math.max);

function extreme(
	values: Float32Array,
	width: number,
	height: number,
	choose: (a: number, b: number) => number,
): Float32Array {
	const along = (
		from: Float32Array,
		step: number,
		isInside: (at: number, by: number) => boolean,
	) =>
		from.map((value, at) => {
			let chosen = value;
			for (let by = -thin; by <= thin; by++)
				if (isInside(at, by))
					chosen = choose(chosen, from[at + by * step] as number);
			return chosen;
		});
	const rows = along(values, 1, (at, by) => {
		const x = (at % width) + by;
		return x >= 0 && x < width;
	});
	return along(rows, width, (at, by) => {
		const to = at + by * width;
		return to >= 0 && to < width * height;
	});
}

/** How long a part is, and how far it strays from a straight line. */
function shapeOf(part: readonly number[], width: number) {
	let [x, y, xx, xy, yy] = [0, 0, 0, 0, 0];
	for (const at of part) {
		const [px, py] = [at % width, Math.floor(at / width)];
		x += px;
		y += py;
		xx += px * px;
		xy += px * py;
		yy += py * py;
	}
	const count = part.length;
	const a = xx / count - (x / count) ** 2;
	const b = xy / count - (x * y) / count ** 2;
	const c = yy / count - (y / count) ** 2;
	const middle = (a + c) / 2;
	const apart = Math.hypot((a - c) / 2, b);
	return {
		// Evenly spread along a line, it deviates so much from its middle.
		length: Math.sqrt(12 * (middle + apart)),
		spread: Math.sqrt(Math.max(0, middle - apart)),
	};
}
