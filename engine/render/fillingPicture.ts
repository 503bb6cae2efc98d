import type { Picture } from "../media/media.ts";
import type { FramePlan } from "./framePlan.ts";
import { isHdr } from "./highDynamicRange.ts";
import type { Size } from "./placement.ts";

/**
 * The main track's picture, when it alone lies on the whole canvas, pixel by pixel and
 * standing still. Filters and overlays may still come over it, and faces be blurred in it.
 */
export function fillingPicture(
	plan: FramePlan,
	pictures: ReadonlyMap<string, Picture>,
	canvas: Size,
): VideoFrame | undefined {
	const [clip] = plan.clips;
	if (
		!clip ||
		plan.clips.length > 1 ||
		clip.content.kind !== "picture" ||
		clip.animations.length ||
		clip.opacity < 1
	)
		return undefined;
	const { transform } = clip;
	const picture = pictures.get(clip.content.key);
	const isInPlace =
		transform.positionX === 0 &&
		transform.positionY === 0 &&
		transform.scale === 1 &&
		transform.rotation === 0 &&
		!transform.mirrored &&
		transform.cropLeft === 0 &&
		transform.cropTop === 0 &&
		transform.cropRight === 1 &&
		transform.cropBottom === 1 &&
		picture?.rotation === 0 &&
		!picture.flipped;
	const image = isInPlace ? picture.image : undefined;
	return image instanceof VideoFrame &&
		!isHdr(image) &&
		image.displayWidth === canvas.width &&
		image.displayHeight === canvas.height &&
		image.visibleRect?.width === canvas.width &&
		image.visibleRect.height === canvas.height
		? image
		: undefined;
}
