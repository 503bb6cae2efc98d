import type { Area } from "../../render/placement.ts";
import type { RoughMask } from "../roughMask.ts";

/** The part of a mask, in its own pixels, outside which nothing is likely. */
export function boundsOf({
	shares,
	width,
	height,
}: RoughMask): Area | undefined {
	let [left, right, top, bottom] = [width, 0, height, 0];
	for (let y = 0, at = 0; y < height; y++)
		for (let x = 0; x < width; x++, at++)
			if ((shares[at] as number) > 0.5) {
				left = Math.min(left, x);
				right = Math.max(right, x + 1);
				top = Math.min(top, y);
				bottom = Math.max(bottom, y + 1);
			}
	if (right <= left) return undefined;
	return { left, top, width: right - left, height: bottom - top };
}
