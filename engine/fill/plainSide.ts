import type { Raster } from "./raster.ts";

/** A plain background differs by no more than this from place to place … */
const even = 6;
/** … but for so much of the side. */
const mostUneven = 0.002;
/** So many columns tell what it is like. */
const columns = 4;

/** The colour of a picture's column `from`, and of those behind it, where it is the same all along. */
export function plainSide(
	{ width, height, data }: Raster,
	from: number,
): [number, number, number] | undefined {
	const end = Math.min(width, from + columns);
	const color = [0, 1, 2].map((part) => {
		const values: number[] = [];
		for (let y = 0; y < height; y++)
			for (let x = from; x < end; x++)
				values.push(data[(y * width + x) * 4 + part] as number);
		return values.sort((a, b) => a - b)[values.length >> 1] as number;
	});
	let uneven = 0;
	for (let y = 0; y < height; y++)
		for (let x = from; x < end; x++)
			uneven += color.some(
				(value, part) =>
					Math.abs((data[(y * width + x) * 4 + part] as number) - value) > even,
			)
				? 1
				: 0;
	return uneven <= mostUneven * height * (end - from)
		? (color as [number, number, number])
		: undefined;
}
