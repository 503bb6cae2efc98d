import { valueAt } from "../../../../../engine/keyframes/evaluateKeyframes.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { croppedSourceAspect } from "./clipPlacement.ts";
import { coveringAsBefore } from "./coveringClip.ts";

/** How much larger a turned clip may be than one that stands upright in the canvas. */
export function fittingScale(
	aspect: number,
	canvas: number,
	rotation: number,
): number {
	if (!(aspect > 0 && canvas > 0)) return 1;
	const width = Math.min(canvas, aspect);
	const height = width / aspect;
	const cos = Math.abs(Math.cos(rotation));
	const sin = Math.abs(Math.sin(rotation));
	return Math.min(
		canvas / (width * cos + height * sin),
		1 / (width * sin + height * cos),
	);
}

/**
 * A clip of the main track that has another shape, or stands in a canvas of another one (width
 * by height): it fills as much of it as before, as an upright one that was never enlarged does by
 * itself.
 */
export function fillingAsBefore(
	before: TimelineItem,
	now: TimelineItem,
	canvasBefore: number,
	canvasNow = canvasBefore,
): TimelineItem {
	const covering = coveringAsBefore(before, now, canvasBefore, canvasNow);
	if (covering) return covering;
	const { canvasTransform, keyframes } = now;
	const grown = (rotation: number) =>
		fittingScale(croppedSourceAspect(now), canvasNow, rotation) /
		fittingScale(croppedSourceAspect(before), canvasBefore, rotation);
	const { rotation, scale } = canvasTransform;
	const { canvasScale, canvasRotation } = keyframes;
	if (!rotation && !canvasRotation) return now;
	return {
		...now,
		canvasTransform: { ...canvasTransform, scale: scale * grown(rotation) },
		keyframes: canvasScale
			? {
					...keyframes,
					canvasScale: canvasScale.map((point) => ({
						...point,
						v: point.v * grown(valueAt(canvasRotation, point.t) ?? rotation),
					})),
				}
			: keyframes,
	};
}
