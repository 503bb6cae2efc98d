import type { Area } from "../placement.ts";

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

/**
 * Lays drawn pixels, bottom row first and their colours multiplied by their opacity,
 * over part of a picture; its sides are even.
 */
export function layOver(
	planes: Uint8Array,
	width: number,
	height: number,
	pixels: Uint32Array,
	area: Area,
): void {
	const blueStart = width * height;
	const redStart = blueStart + blueStart / 4;
	for (let y = 0; y < area.height; y += 2) {
		let upper = (area.height - 1 - y) * area.width;
		let lower = upper - area.width;
		let luma = (area.top + y) * width + area.left;
		let difference = (((area.top + y) / 2) * width + area.left) / 2;
		for (let x = 0; x < area.width; x += 2, luma += 2, difference++) {
			const a = pixels[upper++] as number;
			const b = pixels[upper++] as number;
			const c = pixels[lower++] as number;
			const d = pixels[lower++] as number;
			if ((a | b | c | d) === 0) continue;
			planes[luma] = lumaOver(a, planes[luma] as number);
			planes[luma + 1] = lumaOver(b, planes[luma + 1] as number);
			planes[luma + width] = lumaOver(c, planes[luma + width] as number);
			planes[luma + width + 1] = lumaOver(
				d,
				planes[luma + width + 1] as number,
			);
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
			const opacity =
				((a >>> 24) + (b >>> 24) + (c >>> 24) + (d >>> 24)) / 1020;
			const toBlue = (red * -1649 + green * -5547 + blue * 7196) / 65536;
			const toRed = (red * 7196 + green * -6536 + blue * -660) / 65536;
			planes[blueStart + difference] =
				toBlue +
				128.5 +
				((planes[blueStart + difference] as number) - 128) * (1 - opacity);
			planes[redStart + difference] =
				toRed +
				128.5 +
				((planes[redStart + difference] as number) - 128) * (1 - opacity);
		}
	}
}

const lumaOver = (pixel: number, below: number) =>
	lumaOf(pixel) + ((below - 16) * (255 - (pixel >>> 24))) / 255;

/** Darkens a picture where the pixels that it was made from, bottom row first, are see-through. */
export function layOverBlack(
	planes: Uint8Array,
	width: number,
	height: number,
	pixels: Uint32Array,
): void {
	const blueStart = width * height;
	const redStart = blueStart + blueStart / 4;
	const darken = (at: number, black: number, opacity: number) => {
		planes[at] = black + ((planes[at] as number) - black) * opacity;
	};
	let difference = 0;
	for (let y = 0; y < height; y += 2) {
		let upper = (height - 1 - y) * width;
		let lower = upper - width;
		let luma = y * width;
		for (let x = 0; x < width; x += 2, luma += 2, difference++) {
			const a = (pixels[upper++] as number) >>> 24;
			const b = (pixels[upper++] as number) >>> 24;
			const c = (pixels[lower++] as number) >>> 24;
			const d = (pixels[lower++] as number) >>> 24;
			if ((a & b & c & d) === 255) continue;
			darken(luma, 16, a / 255);
			darken(luma + 1, 16, b / 255);
			darken(luma + width, 16, c / 255);
			darken(luma + width + 1, 16, d / 255);
			const opacity = (a + b + c + d) / 1020;
			darken(blueStart + difference, 128, opacity);
			darken(redStart + difference, 128, opacity);
		}
	}
}
