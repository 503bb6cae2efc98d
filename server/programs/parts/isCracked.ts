/** Cracks and folds are longer than this, by the print's longer side. */
const shortestCrackShare = 0.1;
/** What surely is damage, by the mean of what the model says of its pixels. */
const sureDamage = 0.75;
/** So far apart along a line, in pixels, three places are compared … */
const stepPixels = 6;
/** … and so far aside lies the middle one of a crack mostly: wires, whiskers and the hands of clocks are smooth. */
const raggedPixels = 0.55;
/** A print has cracks that are so long together: single short ones may be branches or seams. */
const leastCrackedShare = 0.26;

/**
 * Whether a print has cracks or folds, by what may be damage on it. `shares` tells how likely each
 * pixel is damaged.
 */
export function isCracked(
	parts: readonly number[][],
	shares: Float32Array,
	{ width, height }: { width: number; height: number },
): boolean {
	let all = 0;
	for (const part of parts) {
		const length = lengthOf(part, width) / Math.max(width, height);
		if (length < shortestCrackShare) continue;
		const sum = part.reduce((sum, at) => sum + (shares[at] as number), 0);
		if (sum < sureDamage * part.length) continue;
		if (raggednessOf(part, shares, width) > raggedPixels) all += length;
	}
	return all > leastCrackedShare;
}

function lengthOf(part: readonly number[], width: number): number {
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

/** How far each place of a line mostly lies beside the middle of its neighbours, in pixels. */
function raggednessOf(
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
