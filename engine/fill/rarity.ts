import type { Level } from "./raster.ts";

/** Colours that take up less of a picture than this are rare. */
const common = 0.004;
const mostRare = 200;

/**
 * How much it would be noticed if a place was seen twice: a kite in the sky, or the sun. What is
 * usual is told by the columns from the first to the second of `among`.
 */
export function rarityOf(
	{ width, data, hole }: Level,
	[first, end]: readonly [number, number],
): Float32Array {
	const counts = new Float32Array(16 ** 3);
	const colorOf = (at: number) =>
		[0, 1, 2].map((part) => (data[at * 4 + part] as number) >> 4);
	let all = 0;
	for (let at = 0; at < hole.length; at++) {
		const column = at % width;
		if (hole[at] || column < first || column >= end) continue;
		all++;
		const [red, green, blue] = colorOf(at) as [number, number, number];
		// Those beside it are much the same.
		for (let r = Math.max(0, red - 1); r <= Math.min(15, red + 1); r++)
			for (let g = Math.max(0, green - 1); g <= Math.min(15, green + 1); g++)
				for (let b = Math.max(0, blue - 1); b <= Math.min(15, blue + 1); b++)
					(counts[(r << 8) | (g << 4) | b] as number)++;
	}
	return Float32Array.from(hole, (_, at) => {
		const [red, green, blue] = colorOf(at) as [number, number, number];
		const share = (counts[(red << 8) | (green << 4) | blue] as number) / all;
		return mostRare * Math.max(0, 1 - share / common);
	});
}
