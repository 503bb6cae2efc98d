import type { FaceArea } from "../../../engine/models/faces/findFaces.ts";
import { centerCropForAspect } from "../snapshot/centerCropForAspect.ts";
import type { PickedImageAsset } from "../snapshot/slotFill.ts";

/**
 * The part of a picture that fits a place, moved away from its middle only as far as it takes
 * to show people's faces whole; nothing where the middle does.
 */
export function cropForFaces(
	{ width, height }: Pick<PickedImageAsset, "width" | "height">,
	aspect: number,
	faces: readonly FaceArea[],
): PickedImageAsset["cropRect"] {
	const middle = centerCropForAspect(width, height, aspect);
	const { cropLeft, cropTop, cropRight, cropBottom } = middle;
	// With hair, ears and some air.
	const left = moveTo(
		faces.map((face) => [face.x - face.width / 2, face.x + 1.5 * face.width]),
		cropLeft,
		cropRight,
	);
	const top = moveTo(
		faces.map((face) => [face.y - face.height / 2, face.y + 1.3 * face.height]),
		cropTop,
		cropBottom,
	);
	if (left === cropLeft && top === cropTop) return undefined;
	return [left, top, left + cropRight - cropLeft, top + cropBottom - cropTop];
}

/** Where a part begins that shows as many spans as fit, the first ones first. */
function moveTo(
	spans: readonly (readonly [number, number])[],
	from: number,
	to: number,
): number {
	const length = to - from;
	let start = from;
	let shown: readonly [number, number] | undefined;
	for (const [first, last] of spans) {
		const wanted = [
			Math.max(0, Math.min(first, shown?.[0] ?? 1)),
			Math.min(1, Math.max(last, shown?.[1] ?? 0)),
		] as const;
		if (wanted[1] - wanted[0] > length) {
			if (!shown) start = (first + last - length) / 2;
			break;
		}
		shown = wanted;
		start = Math.min(wanted[0], Math.max(from, wanted[1] - length));
	}
	return Math.max(0, Math.min(1 - length, start));
}
