import { readableCanvas } from "../media/readableCanvas.ts";
import type { OpenFile } from "../render/openFile.ts";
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
	mask: MaskPicture,
	[red, green, blue]: readonly [number, number, number] = [255, 255, 255],
): OffscreenCanvas {
	const { canvas, context } = readableCanvas(mask);
	const image = new ImageData(mask.width, mask.height);
	const pixels = new Uint32Array(image.data.buffer);
	const color = (blue << 16) | (green << 8) | red;
	for (const [at, alpha] of mask.alpha.entries())
		pixels[at] = (alpha << 24) | color;
	context.putImageData(image, 0, 0);
	return canvas;
}

/** The mask that a picture's opaque parts are. */
export function readMask(
	picture: CanvasImageSource,
	{ width, height }: Size,
): MaskPicture {
	const { context } = readableCanvas({ width, height });
	context.drawImage(picture, 0, 0, width, height);
	const { data } = context.getImageData(0, 0, width, height);
	const alpha = new Uint8Array(width * height);
	for (let at = 0; at < alpha.length; at++)
		alpha[at] = data[at * 4 + 3] as number;
	return { width, height, alpha };
}

/** Nothing stands out in a photo with this mask: it shows a place. */
export const coversAll = (mask: CanvasImageSource): boolean =>
	readMask(mask, { width: 16, height: 16 }).alpha.every((share) => share > 250);

/** The mask that was used last: a slider asks for the same one again and again. */
let latest: { path: string; mask: Promise<OffscreenCanvas> } | undefined;

/**
 * The mask that lies in a file: what it covers is opaque. Stretch it over the photo, or get
 * its numbers with `readMask`.
 */
export function openMask(
	path: string,
	openFile: OpenFile,
): Promise<OffscreenCanvas> {
	if (latest?.path !== path) {
		const read = async () => {
			const picture = await createImageBitmap(await openFile(path));
			const { canvas, context } = readableCanvas(picture);
			context.drawImage(picture, 0, 0);
			picture.close();
			return canvas;
		};
		latest = { path, mask: read() };
	}
	return latest.mask;
}
