import type { TimelineItem } from "../../project/timelineItem.ts";
import { centerCropForAspect } from "../snapshot/centerCropForAspect.ts";

/** How fingers have moved a picture, in parts of the frame that shows it. */
export interface PictureMotion {
	x: number;
	y: number;
	scale: number;
}

const mostZoom = 5;

/** Shows another part of the picture; the frame stays full. */
export function movedCrop(
	item: TimelineItem,
	aspect: number,
	{ x, y, scale }: PictureMotion,
): TimelineItem {
	const { canvasTransform: before, sourceWidth, sourceHeight } = item;
	const whole = centerCropForAspect(sourceWidth, sourceHeight, aspect);
	const mostWidth = whole.cropRight - whole.cropLeft;
	const mostHeight = whole.cropBottom - whole.cropTop;
	const zoom = mostWidth / (before.cropRight - before.cropLeft);
	const zoomed = Math.min(mostZoom, Math.max(1, zoom * scale));
	const side = (from: number, to: number, most: number, moved: number) => {
		const length = most / zoomed;
		const middle = (from + to) / 2 - moved * length;
		const start = Math.min(1 - length, Math.max(0, middle - length / 2));
		return [start, start + length] as const;
	};
	const [cropLeft, cropRight] = side(
		before.cropLeft,
		before.cropRight,
		mostWidth,
		x,
	);
	const [cropTop, cropBottom] = side(
		before.cropTop,
		before.cropBottom,
		mostHeight,
		y,
	);
	return {
		...item,
		canvasTransform: { ...before, cropLeft, cropTop, cropRight, cropBottom },
	};
}
