import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { changeTogether } from "../keyframes/changeBox.ts";
import {
	clipSpace,
	croppedSourceAspect,
	quarterTurns,
	restScales,
	turnedSize,
} from "./clipPlacement.ts";

/** Rounded sides make a clip that covers its canvas this much too small. */
const coveringShare = 0.99;

/**
 * A clip that was enlarged until it covered the canvas, and has another shape now or stands in a
 * canvas of another one (width by height): it still covers it, no closer than before. Nothing for
 * all others, and for those that lean.
 */
export function coveringAsBefore(
	before: TimelineItem,
	now: TimelineItem,
	canvasBefore: number,
	canvasNow: number,
): TimelineItem | undefined {
	const { canvasTransform, keyframes } = now;
	const { positionX, positionY, scale, rotation } = canvasTransform;
	const { canvasScale: sizes, canvasRotation: turns } = keyframes;
	const isTurning = turns?.some(({ v }) => Math.abs(v - rotation) > 0.01);
	if (isTurning || quarterTurns(rotation) === undefined) return undefined;

	const was = clipSpace(canvasBefore, 1, croppedSourceAspect(before));
	const is = clipSpace(canvasNow, 1, croppedSourceAspect(now));
	const { fit, fill } = restScales(was, rotation);
	const scales = sizes?.length ? sizes.map(({ v }) => v) : [scale];
	const least = Math.min(...scales);
	// One that covers it by itself was not enlarged for that.
	const covers = fill > 1.01 * fit && least >= fill * coveringShare;
	if (!covers) return undefined;

	const grown = restScales(is, rotation).fill / fill;
	const sidesWere = turnedSize(was, rotation);
	const sides = turnedSize(is, rotation);
	/** The same of it stays in the middle, but no side gets free that was covered. */
	const placed = (at: number, scale: number, way: 0 | 1) => {
		const moved = (at * sides[way] * grown) / sidesWere[way];
		const wasCovered =
			Math.abs(at) <= roomAround(sidesWere[way] * scale) + 0.01;
		const room = roomAround(sides[way] * scale * grown);
		return wasCovered ? Math.min(Math.max(moved, -room), room) : moved;
	};
	const changed = changeTogether(
		{ canvasPosX: positionX, canvasPosY: positionY, canvasScale: scale },
		now,
		({ canvasPosX, canvasPosY, canvasScale }) => ({
			canvasPosX: placed(canvasPosX, canvasScale, 0),
			canvasPosY: placed(canvasPosY, canvasScale, 1),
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
