import { identity, type Matrix } from "../render/matrix.ts";
import { drawUpright } from "./drawUpright.ts";
import type { Picture } from "./media.ts";

type Shown = Pick<
	Picture,
	"image" | "rotation" | "flipped" | "width" | "height"
>;

/**
 * The picture upright and made smaller until it has at most `mostPixels`. `view` leads from
 * its places to those of the picture that are seen there, as fractions.
 */
export function pictureBitmap(
	picture: Shown,
	mostPixels = Number.POSITIVE_INFINITY,
	view: Matrix = identity,
): ImageBitmap {
	const scale = Math.min(
		1,
		Math.sqrt(mostPixels / (picture.width * picture.height)),
	);
	const width = Math.max(1, Math.round(picture.width * scale));
	const height = Math.max(1, Math.round(picture.height * scale));
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.imageSmoothingQuality = "high";
	const [a = 1, b = 0, , c = 0, d = 1, , e = 0, f = 0] = view;
	context.scale(width, height);
	const seen = new DOMMatrix([a, b, c, d, e, f]).inverse();
	context.transform(seen.a, seen.b, seen.c, seen.d, seen.e, seen.f);
	context.scale(1 / width, 1 / height);
	context.translate(width / 2, height / 2);
	drawUpright(context, picture, width, height);
	return canvas.transferToImageBitmap();
}
