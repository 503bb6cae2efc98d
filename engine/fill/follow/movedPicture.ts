import { readableCanvas } from "../../media/readableCanvas.ts";
import type { Size } from "../../render/placement.ts";
import { back, type Move } from "../../steady/cameraMove.ts";

/** Draws a picture as it would be if nothing had moved since a thing was marked. */
export const asMarked =
	(picture: ImageBitmap | OffscreenCanvas, move: Move) =>
	(context: OffscreenCanvasRenderingContext2D): void => {
		context.transform(...inPixels(back(move), picture));
		context.drawImage(picture, 0, 0);
	};

/** Lays what was filled over a picture, where the thing has moved. */
export function withFilling(
	picture: ImageBitmap | OffscreenCanvas,
	filling: OffscreenCanvas,
	{ left, top }: { left: number; top: number },
	move: Move,
): ImageBitmap {
	const { canvas, context } = readableCanvas(picture);
	context.drawImage(picture, 0, 0);
	context.transform(...inPixels(move, picture));
	context.drawImage(filling, left, top);
	return canvas.transferToImageBitmap();
}

/** Moves are counted from the picture's middle, in heights of it. */
export function inPixels({ a, b, x, y }: Move, { width, height }: Size) {
	const [middleX, middleY] = [width / 2, height / 2];
	return [
		a,
		b,
		-b,
		a,
		middleX + x * height - a * middleX + b * middleY,
		middleY + y * height - b * middleX - a * middleY,
	] as const;
}
