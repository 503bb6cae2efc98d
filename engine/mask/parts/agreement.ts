import type { RoughMask } from "../roughMask.ts";
import { stretch } from "../stretch.ts";

export const sum = (shares: Float32Array) =>
	shares.reduce((all, share) => all + share, 0);

/** How much two masks share of all that either covers. */
export function agreement(one: RoughMask, other: RoughMask): number {
	const shares = stretch(other.shares, other, one);
	const both = shared(one.shares, shares);
	return both / (sum(one.shares) + sum(shares) - both);
}

export const shared = (one: Float32Array, other: Float32Array) =>
	one.reduce((all, share, at) => all + Math.min(share, other[at] as number), 0);
