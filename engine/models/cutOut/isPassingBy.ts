import type { Place } from "../../mask/parts/areas.ts";
import type { Area, Size } from "../../render/placement.ts";

/** The part of somebody's height in which the head is, unless they bend down. */
const upperPart = 0.5;

/**
 * Where faces are seen, the picture is about them: somebody who shows none only passes by.
 * `shares` is where that person is, in an area, and `faces` are the centres of all.
 */
export function isPassingBy(
	shares: Float32Array,
	{ width, height }: Size,
	area: Area,
	faces: readonly Place[],
): boolean {
	const isOwn = ({ x, y }: Place) => {
		const at = Math.floor(y * height) * width + Math.floor(x * width);
		const [across, down] = [
			(x - area.left) / area.width,
			(y - area.top) / area.height,
		];
		const isHigh = across > 0 && across < 1 && down > 0 && down < upperPart;
		return isHigh || (shares[at] as number) > 0.5;
	};
	return faces.length > 0 && !faces.some(isOwn);
}
