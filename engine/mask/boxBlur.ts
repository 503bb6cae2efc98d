/** The mean of all values within `radius` of each one, by rows and then by columns. */
export function boxBlur(
	values: Float32Array,
	width: number,
	height: number,
	radius: number,
): Float32Array {
	const rows = new Float32Array(values.length);
	for (let y = 0; y < height; y++) {
		const start = y * width;
		// A running sum: one value enters and one leaves at each step, so the time needed doesn't
		// grow with the radius. The first `radius` values are put in beforehand, as the loop adds
		// only the one that enters at the far end.
		let sum = 0;
		for (let x = 0; x < Math.min(radius, width); x++)
			sum += values[start + x] as number;
		for (let x = 0; x < width; x++) {
			if (x + radius < width) sum += values[start + x + radius] as number;
			if (x > radius) sum -= values[start + x - radius - 1] as number;
			// One less than the number of values in reach. At the left edge with radius 1 it is 1,
			// so the sum is divided by 2.
			const count = Math.min(width - 1, x + radius) - Math.max(0, x - radius);
			rows[start + x] = sum / (count + 1);
		}
	}
	const means = new Float32Array(values.length);
	// One running sum for each column lets the second pass go row by row, too.
	const sums = new Float32Array(width);
	for (let y = 0; y < Math.min(radius, height); y++)
		for (let x = 0; x < width; x++)
			sums[x] = (sums[x] as number) + (rows[y * width + x] as number);
	for (let y = 0; y < height; y++) {
		const enters = y + radius < height ? (y + radius) * width : -1;
		const leaves = y > radius ? (y - radius - 1) * width : -1;
		const count = Math.min(height - 1, y + radius) - Math.max(0, y - radius);
		for (let x = 0; x < width; x++) {
			let sum = sums[x] as number;
			if (enters >= 0) sum += rows[enters + x] as number;
			if (leaves >= 0) sum -= rows[leaves + x] as number;
			sums[x] = sum;
			means[y * width + x] = sum / (count + 1);
		}
	}
	return means;
}
