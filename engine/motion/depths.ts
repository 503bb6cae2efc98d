import type { Raster } from "../fill/raster.ts";
import { boxBlur } from "../mask/boxBlur.ts";
import { stretch } from "../mask/stretch.ts";
import { type Size, sizeWithin } from "../render/placement.ts";

/** How near each place of a photo is: 1 is nearest. */
export interface Depths extends Size {
	values: Float32Array;
}

/** Nothing tears when depths change slowly, and for that few places are enough. */
const longestSide = 120;
/**
 * The surroundings of a subject go with it, less and less, up to this far away. So its hair
 * keeps what shines through, and what a model has overlooked stays in its place.
 */
const reach = 10;
const softness = [5, 3, 2];
/** The ground comes nearer towards the lower edge, up to that. */
const nearestGround = 0.6;

/** How near things are in a photo of which only the subject is known, or nothing. */
export function depthsOf(
	photo: Size,
	subject?: Size & { shares: Float32Array },
): Depths {
	const size = sizeWithin(photo, longestSide);
	const { width, height } = size;
	const lowness = Float32Array.from(
		{ length: width * height },
		(_, at) => Math.floor(at / width) / (height - 1),
	);
	if (!subject) return { width, height, values: lowness };
	const covered = stretch(subject.shares, subject, size);
	let nearness: Float32Array = boxBlur(
		covered.map((share) => (share > 0.35 ? 1 : 0)),
		width,
		height,
		reach,
	).map((share) => (share > 0.01 ? 1 : 0));
	for (const radius of softness)
		nearness = boxBlur(nearness, width, height, radius);
	return {
		width,
		height,
		values: nearness.map((near, at) => {
			const low = nearestGround * (lowness[at] as number) ** 2;
			return low + (1 - low) * near;
		}),
	};
}

/** How near things are that a picture shows as light. */
export function depthsIn({ width, height, data }: Raster): Depths {
	const values = Float32Array.from(
		{ length: width * height },
		(_, at) => (data[at * 4] as number) / 255,
	);
	return { width, height, values };
}

/**
 * How near each row is: as near as what is nearest in it. Ways up and down go by that, or the
 * sea would bend behind whoever stands before it.
 */
export const rowsOf = ({ width, height, values }: Depths): Float32Array =>
	new Float32Array(height).map((_, row) =>
		Math.max(...values.subarray(row * width, (row + 1) * width)),
	);
