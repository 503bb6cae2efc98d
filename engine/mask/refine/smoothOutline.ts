import type { Size } from "../../render/placement.ts";
import { boxBlur } from "../boxBlur.ts";

/** Places agree with those so near to them. */
const agreeingPixels = 2;
/** How broad the edge is. */
const edgePixels = 1;

/**
 * The outline of a mask as a clean line, without crumbs and notches: each place follows most of
 * those around it. Goes on below 0 and above 1, so that the line stays as thin when it is enlarged.
 */
export function smoothOutline(
	shares: Float32Array,
	{ width, height }: Size,
): Float32Array {
	const near = boxBlur(shares, width, height, agreeingPixels);
	return boxBlur(near, width, height, agreeingPixels).map((share) => {
		const line = 0.5 + ((share - 0.5) * (2 * agreeingPixels + 1)) / edgePixels;
		return Math.min(1.5, Math.max(-0.5, line));
	});
}
