import type { Raster } from "../../../engine/fill/raster.ts";

/** So much of a picture may become black, and as much white. */
const lost = 0.004;
/** Prints fade by no more than this. */
const [darkest, brightest] = [90, 150];
/** Where blacks are darker than this, nothing has faded; from so much lighter ones on, all colours have. */
const [deepBlack, fadedFrom] = [12, 32];
/** How much of the way back to full colours is gone: prints were never as hard as screens. */
const way = 0.92;
/** With less colour than this, a print is black and white, or brown: it keeps its tone. */
const leastColor = 9;

type Table = Float32Array;

/** Gives a faded picture its blacks, whites and colours back. */
export function freshColors({ data }: Raster): void {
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
	const tables = ends.map((own) => {
		const [low, high] = own.map(
			(end, at) => faded * end + (1 - faded) * (shared[at] as number),
		) as [number, number];
		return Float32Array.from({ length: 256 }, (_, value) => {
			const full = (255 * (value - low)) / (high - low);
			return value + way * (full - value);
		});
	});
	const [reds, greens, blues] = tables as [Table, Table, Table];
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
}

/** Between which values nearly all lie. */
function endsOf(counts: Uint32Array, all: number): [number, number] {
	const first = (values: Iterable<[number, number]>) => {
		let sum = 0;
		for (const [value, count] of values) {
			sum += count;
			if (sum > lost * all) return value;
		}
		return 0;
	};
	const entries = [...counts.entries()];
	return [
		Math.min(darkest, first(entries)),
		Math.max(brightest, first(entries.toReversed())),
	];
}
