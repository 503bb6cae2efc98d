import type { Size } from "../render/placement.ts";

/** A canvas whose pixels are looked at, not only drawn. */
export function readableCanvas(
	{ width, height }: Size,
	smoothing: ImageSmoothingQuality = "medium",
) {
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d", { willReadFrequently: true });
	if (!context) throw new Error("There is no canvas to look at pictures.");
	context.imageSmoothingQuality = smoothing;
	return { canvas, context };
}
