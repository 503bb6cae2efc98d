import type { RoughMask } from "../roughMask.ts";

/** Between these a place may or may not belong to a mask. */
const [least, most] = [0.1, 0.9];

/** How broad a mask's edge is, in its own pixels, with all that is in doubt elsewhere. */
export function edgeWidth({ width, height, shares }: RoughMask): number {
	let [doubtful, length] = [0, 0];
	for (let y = 0, at = 0; y < height; y++)
		for (let x = 0; x < width; x++, at++) {
			const share = shares[at] as number;
			if (share > least && share < most) doubtful++;
			const isThere = share > 0.5;
			if (x && isThere !== (shares[at - 1] as number) > 0.5) length++;
			if (y && isThere !== (shares[at - width] as number) > 0.5) length++;
		}
	return doubtful / Math.max(1, length);
}
