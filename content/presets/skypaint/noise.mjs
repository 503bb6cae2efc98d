// Noise that repeats, so that a small cube of it fills all of the sky.

const side = 96;

/**
 * The same seed gives the same series, so the noise is alike in every run. A seed of 0 would stay
 * 0 for ever. The product stays far below 2 ** 53, so no digits are lost.
 */
function dice(seed) {
	let state = seed;
	return () => {
		state = (state * 16807) % 2147483647;
		return state / 2147483647;
	};
}

/** 1 at points that are strewn about, 0 halfway between them: a heap of balls. */
function balls(cells, seed) {
	const random = dice(seed);
	// One point for each cell, as three shares of the cell's sides.
	const points = Float32Array.from({ length: cells ** 3 * 3 }, random);
	const cube = new Float32Array(side ** 3);
	const around = [-1, 0, 1];
	for (let z = 0, at = 0; z < side; z++)
		for (let y = 0; y < side; y++)
			for (let x = 0; x < side; x++, at++) {
				const place = [x, y, z].map((each) => (each / side) * cells);
				const cell = place.map(Math.floor);
				// Squared, in cells. The point in the place's own cell is at most 3 away, so 9 is
				// always replaced.
				let nearest = 9;
				for (const dz of around)
					for (const dy of around)
						for (const dx of around) {
							const [cx, cy, cz] = [cell[0] + dx, cell[1] + dy, cell[2] + dz];
							// Cell -1 borrows the point of the last cell, while `cx` itself stays
							// -1 in the distance. So balls reach over the edge and the cube
							// repeats without a seam.
							const wrap = (each) => (each + cells) % cells;
							const point =
								((wrap(cz) * cells + wrap(cy)) * cells + wrap(cx)) * 3;
							const far =
								(cx + points[point] - place[0]) ** 2 +
								(cy + points[point + 1] - place[1]) ** 2 +
								(cz + points[point + 2] - place[2]) ** 2;
							if (far < nearest) nearest = far;
						}
				cube[at] = 1 - Math.min(1, Math.sqrt(nearest));
			}
	return cube;
}

/** Smooth hills and valleys. */
function hills(cells, seed) {
	const random = dice(seed);
	const heights = Float32Array.from({ length: cells ** 3 }, random);
	const cube = new Float32Array(side ** 3);
	// Its slope is 0 at both ends, so no creases show where cells meet.
	const smooth = (share) =>
		share * share * share * (share * (share * 6 - 15) + 10);
	for (let z = 0, at = 0; z < side; z++)
		for (let y = 0; y < side; y++)
			for (let x = 0; x < side; x++, at++) {
				const [px, py, pz] = [x, y, z].map((each) => (each / side) * cells);
				const [cx, cy, cz] = [px, py, pz].map(Math.floor);
				const [sx, sy, sz] = [
					smooth(px - cx),
					smooth(py - cy),
					smooth(pz - cz),
				];
				// The remainder joins the last cell to the first, which makes the hills repeat
				// too.
				const value = (dx, dy, dz) =>
					heights[
						(((cz + dz) % cells) * cells + ((cy + dy) % cells)) * cells +
							((cx + dx) % cells)
					];
				const mix = (a, b, share) => a + share * (b - a);
				const layer = (dz) =>
					mix(
						mix(value(0, 0, dz), value(1, 0, dz), sx),
						mix(value(0, 1, dz), value(1, 1, dz), sx),
						sy,
					);
				cube[at] = mix(layer(0), layer(1), sz);
			}
	return cube;
}

/**
 * A weighted mean: dividing by the sum of the weights keeps the result between 0 and 1, as the
 * parts are.
 */
const sum = (parts) => {
	const whole = parts.reduce((all, [weight]) => all + weight, 0);
	const cube = new Float32Array(side ** 3);
	for (const [weight, part] of parts)
		for (let at = 0; at < cube.length; at++)
			cube[at] += (weight / whole) * part[at];
	return cube;
};

/** Billows: hills that are made of balls, from large to small. */
export function makeNoise() {
	const heaps = sum([
		[0.625, balls(4, 11)],
		[0.25, balls(8, 12)],
		[0.125, balls(16, 13)],
	]);
	const soft = sum([
		[0.5, hills(4, 21)],
		[0.28, hills(8, 22)],
		[0.14, hills(16, 23)],
		[0.08, hills(32, 24)],
	]);
	const billows = heaps.map((ball, at) => {
		// Stretches the middle of the range: 0.25 becomes 0 and 0.75 becomes 1. A ball of 0.4
		// under a full hill then gives 0.4 + 0.6 * 0.75 = 0.85.
		const hill = Math.min(1, Math.max(0, (soft[at] - 0.25) / 0.5));
		// As far as hills rise above what the balls leave free.
		return ball + hill * (1 - ball) * 0.75;
	});
	const fine = sum([
		[0.5, balls(6, 31)],
		[0.3, balls(12, 32)],
		[0.2, balls(24, 33)],
	]);
	return { billows, soft, fine };
}

/** The value at a place, where the cube is 1 long. */
export function sample(cube, x, y, z) {
	// Rounding down, not towards 0, keeps the pattern going at negative places: -0.25 falls on 72,
	// as 0.75 does.
	const px = (x - Math.floor(x)) * side;
	const py = (y - Math.floor(y)) * side;
	const pz = (z - Math.floor(z)) * side;
	const x0 = px | 0;
	const y0 = py | 0;
	const z0 = pz | 0;
	const fx = px - x0;
	const fy = py - y0;
	const fz = pz - z0;
	// Index 95 blends with 0. The remainder also catches 96, which rounding can give for a place
	// just below a whole number.
	const xa = x0 % side;
	const xb = (x0 + 1) % side;
	const ya = (y0 % side) * side;
	const yb = ((y0 + 1) % side) * side;
	const za = (z0 % side) * side * side;
	const zb = ((z0 + 1) % side) * side * side;
	const a = cube[za + ya + xa] + fx * (cube[za + ya + xb] - cube[za + ya + xa]);
	const b = cube[za + yb + xa] + fx * (cube[za + yb + xb] - cube[za + yb + xa]);
	const c = cube[zb + ya + xa] + fx * (cube[zb + ya + xb] - cube[zb + ya + xa]);
	const d = cube[zb + yb + xa] + fx * (cube[zb + yb + xb] - cube[zb + yb + xa]);
	const front = a + fy * (b - a);
	return front + fz * (c + fy * (d - c) - front);
}
