import { centerCropForAspect } from "../../editor/crop/centerCropForAspect.ts";
import type { ProjectState } from "../../project/projectDocument.ts";
import type { TimelineItem } from "../../project/timelineItem.ts";

/** How fingers have moved a picture, in parts of the frame that shows it. */
export interface PictureMotion {
	x: number;
	y: number;
	scale: number;
}

const mostZoom = 5;

/** The shape of what shows a clip's picture, and how a motion over the whole film moves it there. */
export function frameOf(
	{ box, isVideoOverlay }: TimelineItem,
	{ canvasWidth = 1080, canvasHeight = 1920 }: ProjectState,
) {
	if (isVideoOverlay === undefined)
		return {
			aspect: canvasWidth / canvasHeight,
			motionIn: (motion: PictureMotion) => motion,
		};
	const width = box.sizeW * canvasWidth;
	const height = box.sizeH * canvasHeight;
	const [cos, sin] = [Math.cos(box.rotation), Math.sin(box.rotation)];
	return {
		aspect: width / height,
		motionIn: ({ x, y, scale }: PictureMotion): PictureMotion => {
			const [right, down] = [x * canvasWidth, y * canvasHeight];
			return {
				x: (right * cos + down * sin) / width,
				y: (down * cos - right * sin) / height,
				scale,
			};
		},
	};
}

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
