import { boxBlur } from "../../mask/boxBlur.ts";
import type { MaskPicture } from "../../mask/maskPicture.ts";
import type { Size } from "../../render/placement.ts";

/** A soft mask of what is marked and a little around it, by a share of the height. */
export function softlyAround(
	isMarked: Uint8Array,
	{ width, height }: Size,
	by: number,
): MaskPicture {
	const reach = Math.max(1, Math.round(by * height));
	const marked = Float32Array.from(isMarked, (is) => Number(is > 0));
	// What looks like the ground in the middle of it goes as well.
	const whole = boxBlur(marked, width, height, 3 * reach).map((share, at) =>
		Math.max(marked[at] as number, Number(share > 0.4)),
	);
	const wide = boxBlur(whole, width, height, reach).map((share) =>
		Number(share > 0.02),
	);
	const alpha = Uint8Array.from(
		boxBlur(wide, width, height, 1),
		(share) => share * 255,
	);
	return { width, height, alpha };
}
