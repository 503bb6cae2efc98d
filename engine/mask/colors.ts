/*
 * Turns pictures into separate red, green and blue planes of floats, and such planes back into a
 * picture. Reading goes through a canvas of the wanted size, which does the scaling; transparency
 * is not kept.
 */
import type { Raster } from "../fill/raster.ts";
import { readableCanvas } from "../media/readableCanvas.ts";
import type { Size } from "../render/placement.ts";

/** Colours from 0 to 1. */
export interface Colors extends Size {
	red: Float32Array;
	green: Float32Array;
	blue: Float32Array;
}

/** A picture's colours at another size. */
export function readColors(
	picture: ImageBitmap | OffscreenCanvas,
	size: Size,
): Colors {
	const { width, height } = size;
	const { context } = readableCanvas(size);
	context.drawImage(picture, 0, 0, width, height);
	return colorsOf(context.getImageData(0, 0, width, height));
}

/**
 * Pixels lie row by row with four bytes each, so a plane's place `at` is found at `at * 4`, plus
 * 0, 1 or 2 for its colour.
 */
export function colorsOf({ width, height, data }: Raster): Colors {
	const [red, green, blue] = [0, 1, 2].map((first) => {
		const channel = new Float32Array(width * height);
		for (let at = 0; at < channel.length; at++)
			channel[at] = (data[at * 4 + first] as number) / 255;
		return channel;
	}) as [Float32Array, Float32Array, Float32Array];
	return { width, height, red, green, blue };
}

export function drawColors(colors: Colors): OffscreenCanvas {
	const { canvas, context } = readableCanvas(colors);
	const image = new ImageData(colors.width, colors.height);
	// Makes every pixel opaque, as the loops below write only the first three of each four bytes.
	image.data.fill(255);
	for (const [first, channel] of [
		colors.red,
		colors.green,
		colors.blue,
	].entries())
		for (const [at, value] of channel.entries())
			image.data[at * 4 + first] = value * 255;
	context.putImageData(image, 0, 0);
	return canvas;
}
