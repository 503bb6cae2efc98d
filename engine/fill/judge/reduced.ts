import { readableCanvas } from "../../media/readableCanvas.ts";
import { type Size, sizeWithin } from "../../render/placement.ts";

type Canvas = ReturnType<typeof readableCanvas>;

/** A photo as it is looked at, which needs no more. */
export function reduced(
	photo: CanvasImageSource & Size,
	longest: number,
): Canvas {
	const size = sizeWithin(photo, longest);
	const small = readableCanvas(size);
	small.context.drawImage(photo, 0, 0, size.width, size.height);
	return small;
}

export const pixelsOf = ({ canvas: { width, height }, context }: Canvas) =>
	context.getImageData(0, 0, width, height);
