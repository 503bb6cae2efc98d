import { lumaWeightsOf, matrixOf } from "../render/yuvColors.ts";

/**
 * Drawn pixels, four bytes each, as a film stores them: how light each one is, then how
 * blue and how red each block of four. `writeI420` knows the colours of exported films
 * beforehand, and needs half the time for them.
 */
export function i420Of(
	pixels: Uint8ClampedArray,
	width: number,
	height: number,
	space: Pick<VideoColorSpace, "matrix" | "fullRange">,
): Uint8Array<ArrayBuffer> {
	const [red, blue] = lumaWeightsOf(matrixOf(space, height));
	const green = 1 - red - blue;
	const [black, lumaShare, differenceShare] = space.fullRange
		? [0, 1, 1]
		: [16, 219 / 255, 224 / 255];
	const columns = Math.ceil(width / 2);
	const rows = Math.ceil(height / 2);
	const planes = new Uint8Array(width * height + 2 * columns * rows);
	const blueStart = width * height;
	const redStart = blueStart + columns * rows;
	const toBlue = (differenceShare * 0.5) / (1 - blue);
	const toRed = (differenceShare * 0.5) / (1 - red);
	for (let row = 0; row < rows; row++)
		for (let column = 0; column < columns; column++) {
			let [sumRed, sumGreen, sumBlue, count] = [0, 0, 0, 0];
			for (let y = 2 * row; y < Math.min(2 * row + 2, height); y++)
				for (let x = 2 * column; x < Math.min(2 * column + 2, width); x++) {
					const at = 4 * (y * width + x);
					const r = pixels[at] as number;
					const g = pixels[at + 1] as number;
					const b = pixels[at + 2] as number;
					const luma = red * r + green * g + blue * b;
					planes[y * width + x] = black + luma * lumaShare + 0.5;
					sumRed += r;
					sumGreen += g;
					sumBlue += b;
					count++;
				}
			const luma = red * sumRed + green * sumGreen + blue * sumBlue;
			const at = row * columns + column;
			planes[blueStart + at] = 128.5 + ((sumBlue - luma) * toBlue) / count;
			planes[redStart + at] = 128.5 + ((sumRed - luma) * toRed) / count;
		}
	return planes;
}
