import type { TimelineItem } from "../../../project/timelineItem.ts";
import { clipSpace, croppedSourceAspect, fillScale } from "./clipPlacement.ts";
import { changeTogether } from "./keyframes/changeBox.ts";

/** Rounded sides make a clip that covers its canvas this much too small. */
const rounding = 0.99;

/**
 * An upright clip that was enlarged until it covered the canvas, and has another shape now or
 * stands in a canvas of another one (width by height): it still covers it, no closer than before.
 */
export function coveringAsBefore(
	before: TimelineItem,
	now: TimelineItem,
	canvasBefore: number,
	canvasNow: number,
): TimelineItem {
	const { canvasTransform, keyframes } = now;
	const was = clipSpace(canvasBefore, 1, croppedSourceAspect(before));
	const is = clipSpace(canvasNow, 1, croppedSourceAspect(now));
	const least = fillScale(was);
	const scales = keyframes.canvasScale?.map(({ v }) => v) ?? [];
	if (!scales.length) scales.push(canvasTransform.scale);
	// One that covers it by itself was not enlarged for that.
	const covers = least > 1.01 && Math.min(...scales) >= least * rounding;
	if (!covers) return now;

	const grown = fillScale(is) / least;
	/** The same of it stays in the middle, but no side gets free that was covered. */
	const placed = (
		at: number,
		scale: number,
		sizeWas: number,
		sizeIs: number,
	) => {
		const moved = (at * sizeIs * grown) / sizeWas;
		const wasCovered = Math.abs(at) <= roomAround(sizeWas * scale) + 0.01;
		const room = roomAround(sizeIs * scale * grown);
		return wasCovered ? Math.min(Math.max(moved, -room), room) : moved;
	};
	const { positionX, positionY, scale } = canvasTransform;
	const changed = changeTogether(
		{ canvasPosX: positionX, canvasPosY: positionY, canvasScale: scale },
		now,
		({ canvasPosX, canvasPosY, canvasScale }) => ({
			canvasPosX: placed(canvasPosX, canvasScale, was.clipWidth, is.clipWidth),
			canvasPosY: placed(
				canvasPosY,
				canvasScale,
				was.clipHeight,
				is.clipHeight,
			),
			canvasScale: canvasScale * grown,
		}),
	);
	const { canvasPosX, canvasPosY, canvasScale } = changed.values;
	return {
		...now,
		canvasTransform: {
			...canvasTransform,
			positionX: canvasPosX,
			positionY: canvasPosY,
			scale: canvasScale,
		},
		keyframes: changed.keyframes,
	};
}

/** How far something so large can move and still cover the canvas, whose size is 1. */
const roomAround = (size: number) => Math.max(0, (size - 1) / 2);
