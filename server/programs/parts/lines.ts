/** So far apart along a line, in pixels, three places are compared. */
const stepPixels = 6;

/** From one end to the other, in pixels. */
export function lengthOf(part: readonly number[], width: number): number {
	let [left, top, right, bottom] = [width, Number.POSITIVE_INFINITY, 0, 0];
	for (const at of part) {
		const [x, y] = [at % width, Math.floor(at / width)];
		left = Math.min(left, x);
		right = Math.max(right, x);
		top = Math.min(top, y);
		bottom = Math.max(bottom, y);
	}
	return Math.hypot(right - left, bottom - top);
}

/**
 * How far each place of a line mostly lies beside the middle of its neighbours, in pixels.
 * `shares` tells how surely each pixel belongs to it.
 */
export function raggednessOf(
	part: readonly number[],
	shares: Float32Array,
	width: number,
): number {
	const places = part.map((at) => ({
		x: at % width,
		y: Math.floor(at / width),
		share: shares[at] as number,
	}));
	const meanOf = (value: (place: (typeof places)[0]) => number) =>
		places.reduce((sum, place) => sum + value(place), 0) / places.length;
	const [middleX, middleY] = [meanOf(({ x }) => x), meanOf(({ y }) => y)];
	const [xx, xy, yy] = [
		meanOf(({ x }) => (x - middleX) ** 2),
		meanOf(({ x, y }) => (x - middleX) * (y - middleY)),
		meanOf(({ y }) => (y - middleY) ** 2),
	];
	const angle = Math.atan2(2 * xy, xx - yy) / 2;
	const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
	/** By the way along the line: how far aside it lies there. */
	const aside = new Map<number, { sum: number; shares: number }>();
	for (const { x, y, share } of places) {
		const [right, down] = [x - middleX, y - middleY];
		const along = Math.round(right * cos + down * sin);
		const there = aside.get(along) ?? { sum: 0, shares: 0 };
		there.sum += share * (down * cos - right * sin);
		there.shares += share;
		aside.set(along, there);
	}
	const way = [...aside]
		.sort(([one], [other]) => one - other)
		.map(([, { sum, shares }]) => sum / shares);
	const away = way
		.slice(stepPixels, -stepPixels)
		.map((at, i) =>
			Math.abs(
				at - ((way[i] as number) + (way[i + 2 * stepPixels] as number)) / 2,
			),
		)
		.sort((one, other) => one - other);
	return away[away.length >> 1] ?? 0;
}
