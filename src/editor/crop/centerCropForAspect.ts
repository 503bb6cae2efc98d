import type { CropFields } from "../../../engine/protocol/stack.ts";
import { wholePicture } from "../../../engine/render/placement.ts";

/** The largest part in the middle of a picture that has the wanted shape. */
export function centerCropForAspect(
	width: number,
	height: number,
	aspect: number,
): CropFields {
	if (width < 1 || height < 1 || !(aspect > 0)) return wholePicture;
	const source = width / height;
	if (Math.abs(source - aspect) < 0.0001) return wholePicture;
	if (aspect < source) {
		const cropLeft = (1 - aspect / source) / 2;
		return { ...wholePicture, cropLeft, cropRight: 1 - cropLeft };
	}
	const cropTop = (1 - source / aspect) / 2;
	return { ...wholePicture, cropTop, cropBottom: 1 - cropTop };
}
