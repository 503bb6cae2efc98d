import { isHdr, withinWhite } from "../render/highDynamicRange.ts";
import type { Picture } from "./media.ts";

/** Draws a picture around the middle of the context as it is seen, this wide and high. */
export function drawUpright(
	context: OffscreenCanvasRenderingContext2D,
	{ image, rotation, flipped }: Pick<Picture, "image" | "rotation" | "flipped">,
	width: number,
	height: number,
): void {
	if (flipped) context.scale(-1, 1);
	context.rotate((rotation * Math.PI) / 180);
	const [w, h] = rotation % 180 ? [height, width] : [width, height];
	const seen = isHdr(image) ? withinWhite(image as VideoFrame) : image;
	context.drawImage(seen, -w / 2, -h / 2, w, h);
	if (seen !== image) seen.close();
}
