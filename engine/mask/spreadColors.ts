import { boxBlur } from "./boxBlur.ts";
import type { Colors } from "./colors.ts";

/** Colours come from as near as possible, and from farther away where nothing near is sure. */
const distances = [32, 8, 2];
/** What is near counts from this share of its surroundings on. */
const leastNear = 0.02;
/** The colours that have weight, spread over all other places. */
export function spreadColors(colors: Colors, weights: Float32Array): Colors {
	const { width, height } = colors;
	const spread = { ...colors };
	const means = distances.map((distance) => ({
		distance,
		weight: boxBlur(weights, width, height, distance),
	}));
	for (const name of ["red", "green", "blue"] as const) {
		const own = colors[name].map(
			(value, at) => value * (weights[at] as number),
		);
		let known = new Float32Array(own.length).fill(0.5);
		for (const { distance, weight } of means) {
			const farther = known;
			const least = distance === distances[0] ? 1e-7 : leastNear;
			known = boxBlur(own, width, height, distance).map(
				(sum, at) =>
					(sum + least * (farther[at] as number)) /
					((weight[at] as number) + least),
			);
		}
		spread[name] = known;
	}
	return spread;
}
