/*
 * Makes a mask of bare skin by drawing: the face's outline is filled softly, then lips, nostrils,
 * eyes and brows are cut out of it, and the opacity that remains becomes one number per cell, row
 * by row.
 */
import { readableCanvas } from "../../../../media/readableCanvas.ts";
import type { Area, Size } from "../../../../render/placement.ts";
import { eyes, lipsOutside } from "../makeUp/makeUpParts.ts";
import { curve } from "../mesh/curves.ts";
import { openingOf } from "../mesh/eyeLids.ts";
import { type FaceFrame, outline } from "../mesh/faceFrame.ts";
import { drawSoftly } from "../mesh/softLayer.ts";

const nostrils = [98, 97, 2, 326, 327, 294, 278, 4, 48, 64];

/** How much of each cell of a part of the photo lies in a face, beside its features. */
export function skinShape(
	frame: FaceFrame,
	part: Area,
	{ width, height }: Size,
): Float32Array {
	const { context } = readableCanvas({ width, height });
	// The shift below applies to points first, then this scale: with `left` 100 and a 200 wide
	// part on 50 cells, x 150 lands at 12.5.
	context.scale(width / part.width, height / part.height);
	context.translate(-part.left, -part.top);
	const fill = (points: readonly number[], softness: number) => {
		const shape = new Path2D(curve(frame.points(points), true));
		drawSoftly(context, frame.width * softness, "#fff", (context) => {
			context.fill(shape);
			context.lineWidth = frame.width * softness;
			context.stroke(shape);
		});
	};
	fill(outline, 0.06);
	// From here on drawing erases, so the outline must be filled before.
	context.globalCompositeOperation = "destination-out";
	fill(lipsOutside, 0.02);
	fill(nostrils, 0.01);
	for (const eye of eyes) {
		fill(openingOf(eye), 0.02);
		fill([...eye.browTop, ...eye.browEnd.toReversed()], 0.02);
	}
	return opacityOf(context);
}

/** How much is drawn at each pixel, from 0 to 1. */
function opacityOf(context: OffscreenCanvasRenderingContext2D) {
	const { width, height } = context.canvas;
	const { data } = context.getImageData(0, 0, width, height);
	// Opacity is the last of each pixel's four bytes.
	return Float32Array.from(
		{ length: width * height },
		(_, at) => (data[at * 4 + 3] as number) / 255,
	);
}
