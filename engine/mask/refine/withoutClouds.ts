import type { Colors } from "../colors.ts";
import { partsOf } from "../parts/partsOf.ts";

/** A thing's edge is no wider than twice this, in pixels; that of a cloud fades for longer. */
const thingEdgePixels = 2;
const cloudEdgePixels = 8;
/** So much of what changes across the wider one changes across a thing's edge, at least. */
const leastSteepness = 0.5;
/** Smaller ones are all edge: birds, far away. */
const smallestCloudPixels = 80;
/** Less of a thing than that is not seen. */
const leastSeenShare = 0.05;

/**
 * Leaves out the darkest parts of a stormy sky: they are as unlike the rest as a kite is, but
 * they fade into it. `sky` is where a model sees one: what it takes for something else stays.
 */
export function withoutClouds(
	things: Float32Array,
	colors: Colors,
	sky: Float32Array,
): Float32Array {
	const { width, height, red, green, blue } = colors;
	const light = red.map((value, at) =>
		Math.max(value, green[at] as number, blue[at] as number),
	);
	/** How much the light changes within so many pixels of a place. */
	const changeAround = (place: number, reach: number) => {
		const [x, y] = [place % width, Math.floor(place / width)];
		const right = Math.min(width - 1, x + reach);
		let [least, most] = [1, 0];
		for (
			let row = Math.max(0, y - reach);
			row <= Math.min(height - 1, y + reach);
			row++
		)
			for (
				let at = row * width + Math.max(0, x - reach);
				at <= row * width + right;
				at++
			) {
				least = Math.min(least, light[at] as number);
				most = Math.max(most, light[at] as number);
			}
		return most - least;
	};
	const rest = things.slice();
	for (const { places } of partsOf(
		{ width, height, shares: things },
		leastSeenShare,
	)) {
		if (
			places.length < smallestCloudPixels ||
			places.some((at) => (sky[at] as number) < 0.5)
		)
			continue;
		const isOutside = (at: number) => (things[at] ?? 1) <= 0.5;
		const steepness = places
			.filter(
				(at) =>
					!isOutside(at) &&
					[1, -1, width, -width].some((step) => isOutside(at + step)),
			)
			.map(
				(at) =>
					changeAround(at, thingEdgePixels) /
					(changeAround(at, cloudEdgePixels) + 0.01),
			)
			.sort((a, b) => a - b);
		const usual = steepness[steepness.length >> 1] ?? 1;
		if (usual < leastSteepness) for (const at of places) rest[at] = 0;
	}
	return rest;
}
