import type { Size } from "../render/placement.ts";

/**
 * A part of a photo: how much of each place belongs to it, from 0 to 255. It has a size of
 * its own and is stretched over the photo, whatever size that has.
 */
export interface MaskPicture extends Size {
	alpha: Uint8Array<ArrayBuffer>;
}

/** The mask as a picture of one colour, see-through where nothing belongs to it. */
export function drawMask(
	{ width, height, alpha }: MaskPicture,
	[red, green, blue]: readonly [number, number, number] = [255, 255, 255],
): OffscreenCanvas {
	const color = (blue << 16) | (green << 8) | red;
	const canvas = new OffscreenCanvas(width, height);
	const image = new ImageData(width, height);
	const pixels = new Uint32Array(image.data.buffer);
	for (const [at, value] of alpha.entries()) pixels[at] = (value << 24) | color;
	contextOf(canvas).putImageData(image, 0, 0);
	return canvas;
}

/** How much of each pixel belongs to the mask, at another size. */
export function resizeMask(mask: MaskPicture, to: Size): MaskPicture {
	const { width, height } = to;
	if (width === mask.width && height === mask.height) return mask;
	return readMask(drawMask(mask), to);
}

/** The mask that a picture's opaque parts are. */
export function readMask(
	picture: CanvasImageSource,
	{ width, height }: Size,
): MaskPicture {
	const context = contextOf(new OffscreenCanvas(width, height));
	context.imageSmoothingQuality = "medium";
	context.drawImage(picture, 0, 0, width, height);
	const { data } = context.getImageData(0, 0, width, height);
	const alpha = new Uint8Array(width * height);
	for (let at = 0; at < alpha.length; at++)
		alpha[at] = data[at * 4 + 3] as number;
	return { width, height, alpha };
}

function contextOf(canvas: OffscreenCanvas): OffscreenCanvasRenderingContext2D {
	const context = canvas.getContext("2d", { willReadFrequently: true });
	if (!context) throw new Error("This device can't draw masks.");
	return context;
}
