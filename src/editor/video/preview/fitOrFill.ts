import { isAgentModeActive } from "../../../platform/log/agentMode.ts";
import {
	type CanvasTransform,
	identityTransform,
	type TimelineItem,
} from "../../../project/timelineItem.ts";
import { type ClipSpace, fillScale } from "../timeline/clipPlacement.ts";
import type { PreviewStage } from "./previewStage.ts";

const slideMs = 280;

/** A clip at rest fills the canvas; any other goes back to fitting into it. */
function fitOrFillTarget(
	from: CanvasTransform,
	space: ClipSpace,
): CanvasTransform {
	const fill = fillScale(space);
	const isAtRest =
		Math.hypot(from.positionX, from.positionY) < 0.01 &&
		Math.abs(from.scale - 1) < 0.01 &&
		Math.abs(from.rotation) < 0.01;
	const fills = isAtRest && fill > 1.01;
	return {
		...from,
		positionX: 0,
		positionY: 0,
		rotation: 0,
		scale: fills ? fill : identityTransform.scale,
		mirrored: fills && from.mirrored,
	};
}

/** Slides a clip there, as an undo step; the returned function ends that at once. */
export function fitOrFill(stage: PreviewStage, clip: TimelineItem): () => void {
	const from = stage.transformOf(clip);
	const to = fitOrFillTarget(from, stage.spaceOf(clip));
	const start = performance.now();
	let frame = 0;
	const finish = () => {
		cancelAnimationFrame(frame);
		frame = 0;
		stage.setTransform(clip, to);
		stage.keepTouch();
	};
	const step = (now: number) => {
		const progress = Math.max(0, now - start) / slideMs;
		if (progress >= 1) return finish();
		const eased = 1 - (1 - progress) ** 3;
		const between = (a: number, b: number) => a + (b - a) * eased;
		stage.setTransform(clip, {
			...to,
			positionX: between(from.positionX, to.positionX),
			positionY: between(from.positionY, to.positionY),
			scale: between(from.scale, to.scale),
			rotation: between(from.rotation, to.rotation),
		});
		frame = requestAnimationFrame(step);
	};
	if (isAgentModeActive()) finish();
	else frame = requestAnimationFrame(step);
	return () => {
		if (frame) finish();
	};
}
