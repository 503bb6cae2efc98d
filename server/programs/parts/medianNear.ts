/** Around each value from 0 to 255, the middle one of all so near to it: thin things leave no trace there. */
export function medianNear(
	values: Float32Array,
	width: number,
	height: number,
	reach: number,
): Float32Array {
	const medians = new Float32Array(values.length);
	for (let y = 0; y < height; y++) {
		const counts = new Int32Array(256);
		let all = 0;
		const count = (x: number, times: number) => {
			if (x < 0 || x >= width) return;
			const last = Math.min(height - 1, y + reach);
			for (let row = Math.max(0, y - reach); row <= last; row++) {
				const value = Math.round(values[row * width + x] as number);
				(counts[value] as number) += times;
				all += times;
			}
		};
		for (let x = -reach; x < width; x++) {
			count(x + reach, 1);
			count(x - reach - 1, -1);
			if (x < 0) continue;
			let [value, below] = [0, counts[0] as number];
			while (below * 2 < all) below += counts[++value] as number;
			medians[y * width + x] = value;
		}
	}
	return medians;
}
