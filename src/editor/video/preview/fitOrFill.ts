import { isAgentModeActive } from "../../../platform/log/agentMode.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { fitOrFillTarget } from "../timeline/canvas/clipPlacement.ts";
import type { PreviewStage } from "./previewStage.ts";

const slideMs = 280;

/** Slides a clip to where a double tap wants it, as an undo step; the returned function ends that at once. */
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
