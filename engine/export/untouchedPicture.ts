import type { Picture } from "../media/media.ts";
import { fillingPicture } from "../render/fillingPicture.ts";
import type { ClipLayer, FramePlan } from "../render/framePlan.ts";
import { matrixOf } from "../render/yuvColors.ts";

/**
 * The decoded picture itself, when the plan would draw it onto the whole canvas just as
 * it is. Drawing it would take longer and gain nothing.
 */
export function untouchedPicture(
	plan: FramePlan,
	pictures: ReadonlyMap<string, Picture>,
	output: { width: number; height: number },
): VideoFrame | undefined {
	const { passes, overlays, finalPasses, clips } = plan;
	if (passes.length || overlays.length || finalPasses.length) return undefined;
	if (clips.some(({ faceBlur }) => faceBlur)) return undefined;
	if (plan.clips.some(isSteadied)) return undefined;
	const picture = fillingPicture(plan, pictures, output);
	return picture && hasOutputColors(picture) ? picture : undefined;
}

const isSteadied = ({ content }: ClipLayer) =>
	content.kind === "picture" && content.steady !== undefined;

/** Whether the stored values mean the same colours as those of a drawn picture. */
function hasOutputColors({ format, colorSpace, displayHeight }: VideoFrame) {
	return (
		(format === "I420" || format === "NV12") &&
		matrixOf(colorSpace, displayHeight) === "bt709" &&
		!colorSpace.fullRange
	);
}
