import type { Area } from "../placement.ts";
import { lumaWeightsOf, matrixOf } from "../yuvColors.ts";

type Weights = readonly [red: number, green: number, blue: number];

/** How colours become luma and colour differences, in 16-bit fixed point. */
interface StoredColors {
	black: number;
	luma: Weights;
	/** Both for the sum of four pixels. */
	blue: Weights;
	red: Weights;
}

const fixed = (value: number) => Math.round(value * 65536);

/** How a film with such colours stores them. */
export function storedColors(
	space: Pick<VideoColorSpace, "matrix" | "fullRange">,
	height: number,
): StoredColors {
	const [red, blue] = lumaWeightsOf(matrixOf(space, height));
	const luma = [red, 1 - red - blue, blue] as const;
	const [black, lumaShare, differenceShare] = space.fullRange
		? [0, 1, 1]
		: [16, 219 / 255, 224 / 255];
	const difference = (from: number): Weights => {
		const share = differenceShare / (8 * (1 - (luma[from] as number)));
		const [r, g, b] = luma.map((weight, at) =>
			fixed(((at === from ? 1 : 0) - weight) * share),
		);
		return [r, g, b] as unknown as Weights;
	};
	const [r, g, b] = luma;
	return {
		black,
		luma: [fixed(r * lumaShare), fixed(g * lumaShare), fixed(b * lumaShare)],
		blue: difference(2),
		red: difference(0),
	};
}

/** Those of exported films. */
const outputColors = storedColors({ matrix: "bt709", fullRange: false }, 0);

export const i420Size = (width: number, height: number) =>
	width * height + 2 * Math.ceil(width / 2) * Math.ceil(height / 2);

interface Drawn {
	colors?: StoredColors;
	/** The top row comes first; those that shaders draw begin at the bottom. */
	isFromTop?: boolean;
}

/**
 * Turns a drawn picture, one number for each pixel, into the planes that encoders take,
 * top row first.
 *
 * This runs several times as fast as a shader that does the same without a graphics
 * card, and leaves the graphics side free for the next picture.
 */
export function writeI420(
	pixels: Uint32Array,
	width: number,
	height: number,
	planes: Uint8Array,
	{ colors = outputColors, isFromTop = false }: Drawn = {},
): void {
	const [lumaRed, lumaGreen, lumaBlue] = colors.luma;
	const [blueRed, blueGreen, blueBlue] = colors.blue;
	const [redRed, redGreen, redBlue] = colors.red;
	const lumaOffset = fixed(colors.black + 0.5);
	const luma = (pixel: number) =>
		((pixel & 255) * lumaRed +
			((pixel >> 8) & 255) * lumaGreen +
			((pixel >> 16) & 255) * lumaBlue +
			lumaOffset) >>
		16;
	const blueStart = width * height;
	const redStart = blueStart + Math.ceil(width / 2) * Math.ceil(height / 2);
	let difference = 0;
	for (let y = 0; y < height; y += 2) {
		// Where a side is odd, its last pixels count twice.
		const down = y + 1 < height ? width : 0;
		const row = isFromTop ? y : height - 1 - y;
		const below = isFromTop ? down : -down;
		for (let x = 0; x < width; x += 2) {
			const right = x + 1 < width ? 1 : 0;
			const from = row * width + x;
			const to = y * width + x;
			const a = pixels[from] as number;
			const b = pixels[from + right] as number;
			const c = pixels[from + below] as number;
			const d = pixels[from + below + right] as number;
			planes[to] = luma(a);
			planes[to + right] = luma(b);
			planes[to + down] = luma(c);
			planes[to + down + right] = luma(d);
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
				(red * blueRed +
					green * blueGreen +
					blue * blueBlue +
					differenceOffset) >>
				16;
			planes[redStart + difference++] =
				(red * redRed + green * redGreen + blue * redBlue + differenceOffset) >>
				16;
		}
	}
}

const differenceOffset = fixed(128.5);

const [outputRed, outputGreen, outputBlue] = outputColors.luma;

const lumaOf = (pixel: number) =>
	((pixel & 255) * outputRed +
		((pixel >> 8) & 255) * outputGreen +
		((pixel >> 16) & 255) * outputBlue +
		fixed(16.5)) >>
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
