import type { Picture } from "./media.ts";

/** The picture upright and made smaller until it has at most `mostPixels`. */
export function pictureBitmap(
	{ image, rotation, flipped, ...size }: Picture,
	mostPixels: number,
): ImageBitmap {
	const scale = Math.min(1, Math.sqrt(mostPixels / (size.width * size.height)));
	const width = Math.max(1, Math.round(size.width * scale));
	const height = Math.max(1, Math.round(size.height * scale));
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.imageSmoothingQuality = "high";
	context.translate(width / 2, height / 2);
	if (flipped) context.scale(-1, 1);
	context.rotate((rotation * Math.PI) / 180);
	const [w, h] = rotation % 180 ? [height, width] : [width, height];
	context.drawImage(image, -w / 2, -h / 2, w, h);
	return canvas.transferToImageBitmap();
}
