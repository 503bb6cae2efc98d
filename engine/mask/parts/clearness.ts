import type { RoughMask } from "../roughMask.ts";

/** Places that are likelier than that belong to a thing for sure … */
const sureShare = 0.73;
/** … and those that are less likely don't. */
export const possibleShare = 0.27;

/** How much of what may be a thing surely is, from 0 to 1. */
export function clearness({ shares }: RoughMask): number {
	let [certain, likely] = [0, 0];
	for (const share of shares) {
		if (share > sureShare) certain++;
		if (share > possibleShare) likely++;
	}
	return certain / Math.max(1, likely);
}
