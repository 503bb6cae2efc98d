/** So many pictures in a row tell a rate; two that come at once by mistake don't. */
const picturesInRow = 16;

/**
 * Pictures a second where most of them come. Recorders of screens leave out what stands
 * still, so that the average tells nothing of how things move. 0 for a single picture.
 */
export function busiestRate(times: readonly number[]): number {
	// Some are stored before others that are shown earlier.
	const shown = [...new Set(times)].sort((a, b) => a - b);
	const steps = Math.min(picturesInRow, shown.length - 1);
	let rate = 0;
	for (let at = steps; steps > 0 && at < shown.length; at++) {
		const lasted = (shown[at] as number) - (shown[at - steps] as number);
		rate = Math.max(rate, steps / lasted);
	}
	return rate;
}
