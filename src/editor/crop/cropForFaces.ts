import type { FaceArea } from "../../../engine/models/faces/findFaces.ts";
import { partWithFaces } from "../../../engine/photo/partWithFaces.ts";
import { centerCropForAspect } from "./centerCropForAspect.ts";

/**
 * The part of a picture that fits a place, moved away from its middle only as far as it takes
 * to show people's faces whole; nothing where the middle does.
 */
export function cropForFaces(
	{ width, height }: { width: number; height: number },
	aspect: number,
	faces: readonly FaceArea[],
):
	| readonly [left: number, top: number, right: number, bottom: number]
	| undefined {
	const middle = centerCropForAspect(width, height, aspect);
	const { cropLeft, cropTop, cropRight, cropBottom } = middle;
	const part = {
		x: cropLeft,
		y: cropTop,
		width: cropRight - cropLeft,
		height: cropBottom - cropTop,
	};
	const { left, top } = partWithFaces(part, faces);
	if (left === cropLeft && top === cropTop) return undefined;
	return [left, top, left + part.width, top + part.height];
}
