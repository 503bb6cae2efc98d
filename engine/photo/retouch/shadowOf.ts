import { boxBlur } from "../../mask/boxBlur.ts";
import { drawMask, readMask } from "../../mask/maskPicture.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import { type Size, sizeWithin } from "../../render/placement.ts";

/** Shadows are soft: they need no more pixels. */
const longestSide = 384;
const softnessPixels = 3;
/** Ground has the same colour in the shadow, give or take so much, and less light. */
const sameColor = 24;
/** Less than this is how the ground differs anyway. */
const faintestShade = 0.06;

type Picture = CanvasImageSource & Size;

/**
 * The shadow that a thing throws on the ground, as black that is more or less see-through: there the
 * photo is darker than the ground without it, which `behind` shows.
 */
export function shadowOf(
	photo: Picture,
	behind: Picture,
	thing: OffscreenCanvas,
): OffscreenCanvas {
	const size = sizeWithin(photo, longestSide);
	const { width, height } = size;
	const [seen, ground] = [photo, behind].map((picture) => {
		const { context } = readableCanvas(size);
		context.drawImage(picture, 0, 0, width, height);
		return context.getImageData(0, 0, width, height).data;
	}) as [Uint8ClampedArray, Uint8ClampedArray];
	const { alpha } = readMask(thing, size);
	const isOpen = Float32Array.from(alpha, (share) => (share < 8 ? 1 : 0));
	const missing = isOpen.map((is, at) => {
		if (!is) return 0;
		const colors = [0, 1, 2].map((part) => at * 4 + part);
		const light = (of: Uint8ClampedArray) =>
			colors.reduce((sum, color) => sum + (of[color] as number), 1);
		const share = light(seen) / light(ground);
		const isSame = colors.every(
			(color) =>
				Math.abs((seen[color] as number) - share * (ground[color] as number)) <
				sameColor,
		);
		return isSame ? 1 - share : 0;
	});
	const blur = (values: Float32Array) =>
		boxBlur(
			boxBlur(values, width, height, softnessPixels),
			width,
			height,
			softnessPixels,
		);
	const open = blur(isOpen);
	return drawMask(
		{
			width,
			height,
			alpha: Uint8Array.from(blur(missing), (sum, at) => {
				const dark = sum / ((open[at] as number) + 0.05);
				return 255 * Math.min(1, Math.max(0, dark - faintestShade));
			}),
		},
		[0, 0, 0],
	);
}
