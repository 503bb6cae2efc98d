import { evenSide } from "../protocol/evenSide.ts";
import type { Size } from "../render/placement.ts";

/** What lies around a film or a photo, as somebody has painted it: see-through where that is seen. */
export interface Surroundings {
	/** What it covers, by fractions of the film's picture, from its top left corner. */
	area: { left: number; top: number; width: number; height: number };
	picture: ImageBitmap;
}

/** More than most films are saved with; only larger ones keep theirs. */
const filmPixels = 2560 * 1440;

/** How large a picture is with its surroundings; encoders take even sides only. */
export function sizeWithin(
	{ width, height }: Size,
	{ area }: Pick<Surroundings, "area">,
	mostPixels = filmPixels,
): Size {
	const all = width * area.width * height * area.height;
	const most = Math.max(mostPixels, width * height);
	const scale = Math.min(1, Math.sqrt(most / all));
	return {
		width: evenSide(width * area.width * scale),
		height: evenSide(height * area.height * scale),
	};
}

/** A picture in the middle of its surroundings; it is used up. */
export function drawWithin(
	picture: ImageBitmap,
	{ area, picture: around }: Surroundings,
	{ width, height }: Size,
): ImageBitmap {
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.imageSmoothingQuality = "high";
	const [across, down] = [width / area.width, height / area.height];
	context.drawImage(
		picture,
		-area.left * across,
		-area.top * down,
		across,
		down,
	);
	picture.close();
	context.drawImage(around, 0, 0, width, height);
	return canvas.transferToImageBitmap();
}
