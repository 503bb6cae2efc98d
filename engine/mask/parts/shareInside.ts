import type { RoughMask } from "../roughMask.ts";

/** How much of a thing lies in another one. */
export function shareInside({ shares }: RoughMask, other: RoughMask): number {
	let [all, shared] = [0, 0];
	for (const [at, share] of shares.entries()) {
		all += share;
		shared += Math.min(share, other.shares[at] as number);
	}
	return shared / Math.max(1, all);
}
