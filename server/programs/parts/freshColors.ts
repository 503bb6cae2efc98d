import type { Raster } from "../../../engine/fill/raster.ts";

/** So much of a picture may become black, and as much white. */
const lostShare = 0.004;
/** Prints fade by no more than this. */
const [darkest, brightest] = [90, 150];
/** Where blacks are darker than this, nothing has faded; from so much lighter ones on, all colours have. */
const [deepBlack, fadedFrom] = [12, 32];
/** How much of the way back to full colours is gone: prints were never as hard as screens. */
const wayBackShare = 0.92;
/** With less colour than this, a print is black and white, or brown: it keeps its tone. */
const leastColor = 9;

/** Bent more, shadows would be grey again. */
const flattestCurve = 0.55;

type Table = Float32Array;
type Span = [low: number, high: number];

/**
 * Gives a faded picture its blacks, whites and colours back, and makes it no darker. Tells by how
 * much its pixels change in the mean, of 255.
 */
export function freshColors({ data }: Raster): number {
	const counts = [0, 1, 2].map(() => new Uint32Array(256));
	let [spread, count] = [0, 0];
	const step = 4 * Math.max(1, Math.floor(data.length / 4 / 400_000));
	const mean = [0, 0, 0] as [number, number, number];
	for (let at = 0; at < data.length; at += step, count++)
		for (let color = 0; color < 3; color++) {
			const value = data[at + color] as number;
			(counts[color] as Uint32Array)[value] =
				((counts[color] as Uint32Array)[value] as number) + 1;
			(mean[color] as number) += value;
		}
	const [red, green, blue] = mean.map((sum) => sum / count) as typeof mean;
	for (let at = 0; at < data.length; at += step)
		spread +=
			Math.abs((data[at] as number) - (data[at + 1] as number) - red + green) +
			Math.abs(
				(data[at + 2] as number) - (data[at + 1] as number) - blue + green,
			);
	const isColored = spread / count / 2 > leastColor;
	const ends = counts.map((each) => endsOf(each, count));
	const shared = [
		Math.min(...ends.map(([low]) => low)),
		Math.max(...ends.map(([, high]) => high)),
	] as const;
	const usualBlack = ends
		.map(([low]) => low)
		.sort((a, b) => a - b)[1] as number;
	// What is dark or warm by itself has its blacks, and keeps the tone of its light.
	const faded = isColored
		? Math.min(
				1,
				Math.max(0, (usualBlack - deepBlack) / (fadedFrom - deepBlack)),
			)
		: 0;
	const spans = ends.map(
		(own) =>
			own.map(
				(end, at) => faded * end + (1 - faded) * (shared[at] as number),
			) as Span,
	);
	const curve = lightCurve(spans[1] as Span, counts[1] as Uint32Array);
	const tables = spans.map(([low, high]) =>
		Float32Array.from({ length: 256 }, (_, value) => {
			const full = 255 * shareOf(value, low, high) ** curve;
			return value + wayBackShare * (full - value);
		}),
	);
	const [reds, greens, blues] = tables as [Table, Table, Table];
	const change = tables.reduce(
		(sum, table, color) =>
			sum +
			table.reduce(
				(sum, to, value) =>
					sum +
					Math.abs(to - value) *
						((counts[color] as Uint32Array)[value] as number),
				0,
			),
		0,
	);
	for (let at = 0; at < data.length; at += 4) {
		const red = data[at] as number;
		const green = data[at + 1] as number;
		const blue = data[at + 2] as number;
		if (isColored) {
			data[at] = reds[red] as number;
			data[at + 1] = greens[green] as number;
			data[at + 2] = blues[blue] as number;
			continue;
		}
		// Only the light changes: a brown print would turn yellow.
		const grey = Math.round(0.3 * red + 0.59 * green + 0.11 * blue);
		const lighter = (greens[grey] as number) - grey;
		data[at] = red + lighter;
		data[at + 1] = green + lighter;
		data[at + 2] = blue + lighter;
	}
	return change / count / 3;
}

/** The bend with which blacks come back and the picture keeps its light. */
function lightCurve(
	[low, high]: readonly [number, number],
	counts: Uint32Array,
): number {
	const before = counts.reduce((sum, count, value) => sum + count * value, 0);
	const lightWith = (curve: number) =>
		counts.reduce(
			(sum, count, value) =>
				sum + count * 255 * shareOf(value, low, high) ** curve,
			0,
		);
	let curve = 1;
	while (curve > flattestCurve && lightWith(curve) < before) curve -= 0.05;
	return curve;
}

const shareOf = (value: number, low: number, high: number) =>
	Math.min(1, Math.max(0, (value - low) / (high - low)));

/** Between which values nearly all lie. */
function endsOf(counts: Uint32Array, all: number): [number, number] {
	const first = (values: Iterable<[number, number]>) => {
		let sum = 0;
		for (const [value, count] of values) {
			sum += count;
			if (sum > lostShare * all) return value;
		}
		return 0;
	};
	const entries = [...counts.entries()];
	return [
		Math.min(darkest, first(entries)),
		Math.max(brightest, first(entries.toReversed())),
	];
}
