import type { Raster } from "../../fill/raster.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import type { Size } from "../../render/placement.ts";
import type { Picture } from "./modelPicture.ts";

/** What photos are like on the whole: models learn how a picture differs from that. */
const usual = [
	{ mean: 123.675, spread: 58.395 },
	{ mean: 116.28, spread: 57.12 },
	{ mean: 103.53, spread: 57.375 },
];

/** A picture, drawn into the upper left corner of a square, as models with that training see it. */
export function colorPlanes(
	picture: Picture,
	{ width, height }: Size,
	side: number,
): Float32Array {
	const { context } = readableCanvas({ width, height });
	context.drawImage(picture, 0, 0, width, height);
	return planesOf(context.getImageData(0, 0, width, height), side);
}

export function planesOf(
	{ width, height, data }: Raster,
	side: number,
): Float32Array {
	const planes = new Float32Array(3 * side * side);
	for (const [color, { mean, spread }] of usual.entries())
		for (let y = 0; y < height; y++) {
			const row = (color * side + y) * side;
			for (let x = 0; x < width; x++)
				planes[row + x] =
					((data[(y * width + x) * 4 + color] as number) - mean) / spread;
		}
	return planes;
}
