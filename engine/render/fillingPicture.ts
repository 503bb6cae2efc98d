import type { Picture } from "../media/media.ts";
import { type FramePlan, type PictureLook, plainLook } from "./framePlan.ts";
import { isHdr } from "./highDynamicRange.ts";
import type { Size } from "./placement.ts";

/** Whether nothing is drawn on a picture but what hides faces. */
function isPlain({ faceBlur: _, ...look }: PictureLook): boolean {
	const names = Object.keys(look) as (keyof typeof look)[];
	return names.every(
		(name) => JSON.stringify(look[name]) === JSON.stringify(plainLook[name]),
	);
}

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
		!isPlain(clip.look)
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
