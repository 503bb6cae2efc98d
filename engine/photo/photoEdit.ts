import type { CropFields } from "../protocol/stack.ts";
import type { Pass } from "../render/framePlan.ts";
import type { Size } from "../render/placement.ts";
import { type Collage, collageSize } from "./collage.ts";
import type { PhotoTexts } from "./drawTexts.ts";
import type { Retouch } from "./retouch/retouch.ts";

/** Which part of a photo stays, and how it is turned afterwards. */
export interface PhotoShape extends CropFields {
	/** Clockwise. */
	quarterTurns: 0 | 1 | 2 | 3;
	/** Left for right, before it is turned. */
	mirrored: boolean;
}

/**
 * One change of a photo: others beside it, then its pixels, then looks, then another shape,
 * then words over it.
 */
export interface PhotoEdit {
	collage?: Collage;
	retouch?: readonly Retouch[];
	looks: readonly Pass[];
	shape?: PhotoShape;
	/** Only painted when the edit is kept: until then the tool shows them itself. */
	texts?: PhotoTexts;
}

export const wholePhoto: PhotoShape = {
	cropLeft: 0,
	cropTop: 0,
	cropRight: 1,
	cropBottom: 1,
	quarterTurns: 0,
	mirrored: false,
};

/** The size of a photo after a change. */
export function sizeAfter(
	photo: Size,
	{ collage, shape = wholePhoto }: PhotoEdit,
): Size {
	const { width, height } = collage ? collageSize(photo, collage) : photo;
	const across = (shape.cropRight - shape.cropLeft) * width;
	const down = (shape.cropBottom - shape.cropTop) * height;
	const [newWidth, newHeight] =
		shape.quarterTurns % 2 === 0 ? [across, down] : [down, across];
	return {
		width: Math.max(1, Math.round(newWidth)),
		height: Math.max(1, Math.round(newHeight)),
	};
}
