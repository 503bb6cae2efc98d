import type { Size } from "../../render/placement.ts";
import { partsOf } from "../parts/partsOf.ts";

/** So many times farther than the colours around it usually are, a place still is one of them. */
const mostUnlike = 2;
/** A sky goes on behind twigs that are no wider than that. */
const twigPixels = 1;
/** Models see larger parts of a sky by themselves. */
const largestGapShare = 0.004;

/**
 * Adds to a sky what is seen of it between leaves and chimneys: places near it that are no more
 * `unlike` it than clouds are.
 */
export function skyThroughGaps(
	sky: Float32Array,
	model: Float32Array,
	unlike: Float32Array,
	size: Size,
): Float32Array {
	const { width, height } = size;
	const gaps = new Float32Array(sky.length);
	const isKnown = (at: number) => (model[at] as number) > 0.5;
	const steps = [1, -1, width, -width];
	const reached = [...sky.keys()].filter(
		(at) => isKnown(at) && steps.some((step) => !isKnown(at + step)),
	);
	for (const at of reached) {
		const x = at % width;
		const y = Math.floor(at / width);
		const left = Math.max(0, x - twigPixels - 1);
		const right = Math.min(width - 1, x + twigPixels + 1);
		const bottom = Math.min(height - 1, y + twigPixels + 1);
		for (let row = Math.max(0, y - twigPixels - 1); row <= bottom; row++)
			for (let to = row * width + left; to <= row * width + right; to++) {
				const isOther = (unlike[to] as number) > mostUnlike;
				if (isOther || gaps[to] || isKnown(to)) continue;
				gaps[to] = 1;
				reached.push(to);
			}
	}
	const whole = sky.slice();
	for (const { places } of partsOf({ ...size, shares: gaps }))
		if (places.length < largestGapShare * sky.length)
			for (const at of places) whole[at] = 1;
	return whole;
}
