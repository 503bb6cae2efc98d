/** Arms reach a little out of where somebody is expected. */
const leastInside = 0.8;

/**
 * All connected parts of what stands in the scene that lie mostly near, and of the others what is
 * near, unless that is less than `least`.
 */
export function partsNear(
	stands: Uint8Array,
	near: Float32Array,
	width: number,
	least: number,
): Uint8Array {
	const found = new Uint8Array(stands.length);
	const isSeen = new Uint8Array(stands.length);
	for (let start = 0; start < stands.length; start++) {
		if (!stands[start] || isSeen[start] || !((near[start] as number) > 0.001))
			continue;
		const part = [start];
		isSeen[start] = 1;
		let inside = 0;
		// Grows while it is walked through.
		for (const at of part) {
			if ((near[at] as number) > 0.001) inside++;
			for (const next of [at - 1, at + 1, at - width, at + width]) {
				if (!stands[next] || isSeen[next]) continue;
				isSeen[next] = 1;
				part.push(next);
			}
		}
		const isWhole = inside > leastInside * part.length;
		// A ball beside somebody is something else.
		if (!isWhole && inside < least) continue;
		for (const at of part)
			if (isWhole || (near[at] as number) > 0.001) found[at] = 1;
	}
	return found;
}
