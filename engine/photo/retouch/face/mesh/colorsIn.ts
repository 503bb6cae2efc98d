import { readableCanvas } from "../../../../media/readableCanvas.ts";
import type { Area } from "../../../../render/placement.ts";
import { type Lab, labAt } from "../../labColors.ts";

const sampleSide = 64;

/** The colours inside a shape of the photo (see `labOf`), a few thousand at most. */
export function colorsIn(
	photo: ImageBitmap,
	{ left, top, width, height }: Area,
	shape: Path2D,
): Lab[] {
	const { context } = readableCanvas({ width: sampleSide, height: sampleSide });
	context.scale(sampleSide / width, sampleSide / height);
	context.translate(-left, -top);
	context.clip(shape);
	context.drawImage(photo, left, top, width, height, left, top, width, height);
	const { data } = context.getImageData(0, 0, sampleSide, sampleSide);
	const colors: Lab[] = [];
	for (let pixel = 0; pixel < data.length / 4; pixel++)
		if (data[pixel * 4 + 3] === 255) colors.push(labAt(data, pixel));
	return colors;
}

/** The middle of some colours, each channel by itself. */
export function middleOf(colors: readonly Lab[]): Lab | undefined {
	const channel = (index: 0 | 1 | 2) =>
		colors.map((color) => color[index]).sort((a, b) => a - b)[
			colors.length >> 1
		] as number;
	return colors.length ? [channel(0), channel(1), channel(2)] : undefined;
}
