import { readableCanvas } from "../../media/readableCanvas.ts";
import type { Size } from "../../render/placement.ts";

/** A picture's pixels when it is drawn in another size. */
export function pixelsAt(
	{ width, height }: Size,
	picture: CanvasImageSource,
): ImageData {
	const { context } = readableCanvas({ width, height });
	context.drawImage(picture, 0, 0, width, height);
	return context.getImageData(0, 0, width, height);
}
