/** Arms reach a little out of where somebody is expected. */
const leastInside = 0.8;

export interface Nearness {
	/** Where a thing is expected, from above 0 on. */
	near: Float32Array;
	/** Where small things are that go with it. */
	around?: Uint8Array;
	/** Pixels of the smallest part that belongs to it also where it reaches away. */
	least: number;
}

/**
 * All connected parts of what stands in the scene that lie mostly near, all small ones around it,
 * and of large ones what is near.
 */
export function partsNear(
	stands: Uint8Array,
	width: number,
	{ near, around, least }: Nearness,
): Uint8Array {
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
		const isSmall = part.length < least && beside > leastInside * part.length;
		const isWhole = isSmall || inside > leastInside * part.length;
		// A ball beside a thing is something else.
		if (!isWhole && inside < least) continue;
		for (const at of part) if (isWhole || isNear(at)) found[at] = 1;
	}
	return found;
}
