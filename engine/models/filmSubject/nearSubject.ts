import { boxBlur } from "../../mask/boxBlur.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import type { Size } from "../../render/placement.ts";

/** How far people get between two closer looks, by the side of the picture. */
const farthestWalkShare = 0.05;

/** 1 for all places on or near the subject, 0 far from it. */
export function nearSubject(subject: RoughMask, size: Size): Float32Array {
	const shares = stretch(subject.shares, subject, size);
	const radius = Math.round(farthestWalkShare * size.width);
	const near = boxBlur(shares, size.width, size.height, radius);
	return near.map((share) => Math.min(1, 8 * share));
}
