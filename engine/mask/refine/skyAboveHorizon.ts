import type { Size } from "../../render/placement.ts";

/** A horizon is seen in so many of all columns, at least, and strays from its line by so little. */
const leastColumnShare = 0.5;
const mostStrayRows = 1.5;
/** Nobody holds a camera more aslant. */
const steepestHorizon = 0.1;
/** Models are wrong about so much of the height below it. */
const doubtfulHeightShare = 0.05;
/** Lines are drawn through so many of its places. */
const lineKnots = 24;

/**
 * Above a sea or a plain, the sky ends in a straight line: below that, surf that looks like it is
 * none.
 */
export function skyAboveHorizon(
	sky: Float32Array,
	model: Float32Array,
	{ width, height }: Size,
): Float32Array {
	const ends = Float32Array.from({ length: width }, (_, x) =>
		endOfSky(sky, x, width, height),
	);
	const line = lineThrough(ends);
	if (!line) return sky;
	const above = sky.slice();
	for (let x = 0; x < width; x++) {
		const horizon = Math.max(0, Math.ceil(line(x)));
		const sure = Math.round(horizon + doubtfulHeightShare * height);
		const isSky = (row: number) =>
			row < height && (model[row * width + x] as number) > 0.5;
		// Beside a long roof, the sky goes on below its line.
		const goesOn = isSky(sure);
		for (let row = horizon; row < height; row++)
			if (!isSky(row) || (row < sure && !goesOn)) above[row * width + x] = 0;
	}
	return above;
}

/** The row where the sky that begins in a column ends; not a number without any. */
function endOfSky(
	sky: Float32Array,
	x: number,
	width: number,
	height: number,
): number {
	let row = 0;
	while (row < height && (sky[row * width + x] as number) > 0.5) row++;
	return row && row < height ? row : Number.NaN;
}

/** The line on which most places lie, if there is one. */
function lineThrough(ends: Float32Array): ((x: number) => number) | undefined {
	const step = ends.length / lineKnots;
	let best: ((x: number) => number) | undefined;
	let least = leastColumnShare * ends.length;
	for (let first = 0; first < lineKnots; first++)
		for (let second = first + lineKnots / 4; second < lineKnots; second++) {
			const [from, to] = [first, second].map((knot) =>
				Math.floor((knot + 0.5) * step),
			) as [number, number];
			const start = ends[from] as number;
			const slope = ((ends[to] as number) - start) / (to - from);
			if (!(Math.abs(slope) < steepestHorizon)) continue;
			const line = (x: number) => start + slope * (x - from);
			const on = ends.reduce(
				(sum, end, x) => sum + +(Math.abs(end - line(x)) < mostStrayRows),
				0,
			);
			if (on <= least) continue;
			least = on;
			best = line;
		}
	return best;
}
