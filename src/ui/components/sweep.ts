/** The line never reaches the pictures' edges by itself; the same stands in the styles. */
const [from, to] = [0.08, 0.92];

/** How long after its start on the left the line is at this place, as it is eased in and out. */
export function sweepMsAt(split: number, periodMs: number): number {
	const share = Math.min(1, Math.max(0, (split - from) / (to - from)));
	let [low, high] = [0, 1];
	for (let step = 0; step < 24; step++) {
		const middle = (low + high) / 2;
		if (eased(0, 1, middle) < share) low = middle;
		else high = middle;
	}
	return (eased(0.42, 0.58, low) * periodMs) / 2;
}

/** One axis of a curve from 0 to 1, at its parameter. */
const eased = (first: number, second: number, at: number) =>
	3 * (1 - at) ** 2 * at * first + 3 * (1 - at) * at ** 2 * second + at ** 3;
