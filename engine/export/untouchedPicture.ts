import type { Picture } from "../media/media.ts";
import type { ClipTransform } from "../protocol/stack.ts";
import type { FramePlan } from "../render/framePlan.ts";

/**
 * The decoded picture itself, when the plan would draw it onto the whole canvas just as
 * it is. Drawing it would take longer and gain nothing.
 */
export function untouchedPicture(
	plan: FramePlan,
	pictures: ReadonlyMap<string, Picture>,
	output: { width: number; height: number },
): VideoFrame | undefined {
	const [clip, ...others] = plan.clips;
	if (
		!clip ||
		others.length ||
		plan.transition ||
		plan.passes.length ||
		plan.overlays.length ||
		plan.finalPasses.length ||
		clip.content.kind !== "picture" ||
		clip.animations.length ||
		clip.faceBlur ||
		clip.opacity < 1 ||
		!fillsCanvas(clip.transform)
	)
		return undefined;
	const picture = pictures.get(clip.content.key);
	if (picture?.rotation !== 0 || picture.flipped) return undefined;
	const { image } = picture;
	return image instanceof VideoFrame &&
		image.displayWidth === output.width &&
		image.displayHeight === output.height &&
		image.visibleRect?.width === output.width &&
		image.visibleRect.height === output.height &&
		hasOutputColors(image)
		? image
		: undefined;
}

function fillsCanvas(transform: ClipTransform): boolean {
	return (
		transform.positionX === 0 &&
		transform.positionY === 0 &&
		transform.scale === 1 &&
		transform.rotation === 0 &&
		!transform.mirrored &&
		transform.cropLeft === 0 &&
		transform.cropTop === 0 &&
		transform.cropRight === 1 &&
		transform.cropBottom === 1
	);
}

/** Whether the stored values mean the same colours as those of a drawn picture. */
function hasOutputColors({ format, colorSpace, displayHeight }: VideoFrame) {
	const matrix =
		colorSpace.matrix ?? (displayHeight >= 720 ? "bt709" : "smpte170m");
	return (
		(format === "I420" || format === "NV12") &&
		matrix === "bt709" &&
		!colorSpace.fullRange
	);
}
