// Limited-range BT.709 in 16-bit fixed point.
const lumaOffset = 16.5 * 65536;
/** The colour differences sum up four pixels. */
const differenceOffset = 128.5 * 65536;

export const i420Size = (width: number, height: number) =>
	(width * height * 3) / 2;

/**
 * Turns a drawn picture, bottom row first and one number for each pixel, into the
 * planes that encoders take, top row first. Both sides are even.
 *
 * This runs several times as fast as a shader that does the same without a graphics
 * card, and leaves the graphics side free for the next picture.
 */
export function writeI420(
	pixels: Uint32Array,
	width: number,
	height: number,
	planes: Uint8Array,
): void {
	const blueStart = width * height;
	const redStart = blueStart + blueStart / 4;
	let difference = 0;
	for (let y = 0; y < height; y += 2) {
		let upper = (height - 1 - y) * width;
		let lower = upper - width;
		let luma = y * width;
		for (let x = 0; x < width; x += 2) {
			const a = pixels[upper++] as number;
			const b = pixels[upper++] as number;
			const c = pixels[lower++] as number;
			const d = pixels[lower++] as number;
			planes[luma + width] = lumaOf(c);
			planes[luma++] = lumaOf(a);
			planes[luma + width] = lumaOf(d);
			planes[luma++] = lumaOf(b);
			const red = (a & 255) + (b & 255) + (c & 255) + (d & 255);
			const green =
				((a >> 8) & 255) +
				((b >> 8) & 255) +
				((c >> 8) & 255) +
				((d >> 8) & 255);
			const blue =
				((a >> 16) & 255) +
				((b >> 16) & 255) +
				((c >> 16) & 255) +
				((d >> 16) & 255);
			planes[blueStart + difference] =
				(red * -1649 + green * -5547 + blue * 7196 + differenceOffset) >> 16;
			planes[redStart + difference++] =
				(red * 7196 + green * -6536 + blue * -660 + differenceOffset) >> 16;
		}
	}
}

const lumaOf = (pixel: number) =>
	((pixel & 255) * 11966 +
		((pixel >> 8) & 255) * 40254 +
		((pixel >> 16) & 255) * 4064 +
		lumaOffset) >>
	16;
