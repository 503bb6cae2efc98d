import type { Size } from "../../render/placement.ts";
import { boxBlur } from "../boxBlur.ts";

/** Legs and straws are at most about twice as thin as this. */
const thinPixels = 3;

/** Where a mask is thin: what stands out from it, not its edge. */
export function thinParts(
	shares: Float32Array,
	{ width, height }: Size,
): boolean[] {
	const isThere = shares.map((share) => (share > 0.5 ? 1 : 0));
	const core = boxBlur(isThere, width, height, thinPixels).map((share) =>
		share > 0.999 ? 1 : 0,
	);
	const thick = boxBlur(core, width, height, thinPixels);
	return Array.from(thick, (share, at) => isThere[at] === 1 && share < 0.001);
}
