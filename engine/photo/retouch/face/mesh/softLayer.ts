import type { Area } from "../../../../render/placement.ts";
import type { Point } from "../../pull.ts";

/** More than this can't be seen in something soft. */
const mostPixels = 1024;

/** The smallest whole pixels around some places, with a margin, that lie in the photo. */
export function areaAround(
	points: readonly Point[],
	margin: number,
	photo: { width: number; height: number },
): Area {
	const xs = points.map(([x]) => x);
	const ys = points.map(([, y]) => y);
	const inside = (at: number, most: number) => Math.max(0, Math.min(most, at));
	const left = inside(Math.floor(Math.min(...xs) - margin), photo.width - 1);
	const top = inside(Math.floor(Math.min(...ys) - margin), photo.height - 1);
	const right = inside(Math.ceil(Math.max(...xs) + margin), photo.width);
	const bottom = inside(Math.ceil(Math.max(...ys) + margin), photo.height);
	return {
		left,
		top,
		width: Math.max(1, right - left),
		height: Math.max(1, bottom - top),
	};
}

/** Draws a layer over a part of the photo, in pixels of the photo. */
export function layerOver(
	part: Area,
	draw: (context: OffscreenCanvasRenderingContext2D, scale: number) => void,
	mostSide = mostPixels,
): OffscreenCanvas {
	const scale = Math.min(1, mostSide / Math.max(part.width, part.height));
	const canvas = new OffscreenCanvas(
		Math.max(1, Math.round(part.width * scale)),
		Math.max(1, Math.round(part.height * scale)),
	);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.scale(canvas.width / part.width, canvas.height / part.height);
	context.translate(-part.left, -part.top);
	draw(context, scale);
	return canvas;
}

/**
 * What is drawn here has an edge that fades out over about `softness` pixels of the photo.
 * Only its shape counts; the colour is the same everywhere.
 */
export function drawSoftly(
	context: OffscreenCanvasRenderingContext2D,
	softness: number,
	color: string,
	draw: (context: OffscreenCanvasRenderingContext2D) => void,
): void {
	const { a: scale } = context.getTransform();
	// Only the shape's shadow lies on the canvas, which every browser can soften.
	const away = context.canvas.width * 4;
	context.save();
	context.shadowColor = color;
	context.shadowBlur = softness * scale;
	context.shadowOffsetX = away;
	context.translate(-away / scale, 0);
	draw(context);
	context.restore();
}
