/** Arms reach a little out of where somebody is expected … */
const leastShareInside = 0.8;
/** … and wings far, but then all is no larger than the thing was, by this factor. */
const leastOfWings = 0.5;
const mostGrowth = 1.4;
/** What is larger than this, by the thing's size, isn't only something beside it. */
const leastPartSize = 0.25;

export interface Nearness {
	/** Where a thing is expected, from above 0 on. */
	near: Float32Array;
	/** Where small things are that go with it. */
	around?: Uint8Array;
	/** How many pixels it covered. */
	size: number;
}

/**
 * All connected parts of what stands in the scene that lie mostly near, and all small ones around.
 * Nothing when a large one reaches away: the thing touches something else, and would be torn off.
 */
export function partsNear(
	stands: Uint8Array,
	width: number,
	{ near, around, size }: Nearness,
): Uint8Array | undefined {
	const least = leastPartSize * size;
	const found = new Uint8Array(stands.length);
	const isSeen = new Uint8Array(stands.length);
	const isNear = (at: number) => (near[at] as number) > 0.001;
	for (let start = 0; start < stands.length; start++) {
		if (!stands[start] || isSeen[start] || !(isNear(start) || around?.[start]))
			continue;
		const part = [start];
		isSeen[start] = 1;
		let [inside, beside] = [0, 0];
		// Grows while it is walked through.
		for (const at of part) {
			if (isNear(at)) inside++;
			if (around?.[at]) beside++;
			for (const next of [at - 1, at + 1, at - width, at + width]) {
				if (!stands[next] || isSeen[next]) continue;
				isSeen[next] = 1;
				part.push(next);
			}
		}
		const isSmall =
			part.length < least && beside > leastShareInside * part.length;
		const isWhole =
			isSmall ||
			inside > leastShareInside * part.length ||
			(inside > leastOfWings * part.length && part.length < mostGrowth * size);
		if (isWhole) for (const at of part) found[at] = 1;
		// A ball beside a thing is something else.
		else if (inside > least) return undefined;
	}
	return found;
}
