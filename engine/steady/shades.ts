import type { Raster } from "../fill/raster.ts";

/** A picture in shades of grey, from 0 to 255. */
export interface Shades {
	width: number;
	height: number;
	values: Float32Array;
}

/** A picture with copies of it, each half as large as the one before. */
export type Pyramid = readonly Shades[];

const levels = 4;

export function pyramidOf(whole: Shades): Pyramid {
	const pyramid = [whole];
	while (pyramid.length < levels) pyramid.push(half(pyramid.at(-1) as Shades));
	return pyramid;
}

function half({ width, height, values }: Shades): Shades {
	const halfWidth = width >> 1;
	const halfHeight = height >> 1;
	const smaller = new Float32Array(halfWidth * halfHeight);
	let at = 0;
	for (let y = 0; y < halfHeight; y++) {
		let above = 2 * y * width;
		let below = above + width;
		for (let x = 0; x < halfWidth; x++, above += 2, below += 2)
			smaller[at++] =
				((values[above] as number) +
					(values[above + 1] as number) +
					(values[below] as number) +
					(values[below + 1] as number)) /
				4;
	}
	return { width: halfWidth, height: halfHeight, values: smaller };
}

/** Drawn pixels without their colours. */
export function shadesOf({ width, height, data }: Raster): Shades {
	const values = new Float32Array(width * height);
	for (let at = 0; at < values.length; at++)
		values[at] =
			0.3 * (data[4 * at] as number) +
			0.6 * (data[4 * at + 1] as number) +
			0.1 * (data[4 * at + 2] as number);
	return { width, height, values };
}

/** Stored luma, one byte a pixel, made so much smaller in each direction. */
export function shrink(
	luma: Uint8Array,
	stride: number,
	width: number,
	height: number,
	times: number,
): Shades {
	const columns = Math.floor(width / times);
	const rows = Math.floor(height / times);
	const values = new Float32Array(columns * rows);
	const share = 1 / (times * times);
	const sums = new Int32Array(columns);
	for (let row = 0; row < rows; row++) {
		sums.fill(0);
		for (let y = 0; y < times; y++) {
			let at = (row * times + y) * stride;
			for (let column = 0; column < columns; column++) {
				let sum = 0;
				for (const end = at + times; at < end; at++) sum += luma[at] as number;
				sums[column] = (sums[column] as number) + sum;
			}
		}
		for (let column = 0; column < columns; column++)
			values[row * columns + column] = (sums[column] as number) * share;
	}
	return { width: columns, height: rows, values };
}
