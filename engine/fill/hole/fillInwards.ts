import type { Level } from "../raster.ts";
import { type Matches, patchReach } from "./matches.ts";
import { spreadColors } from "./spreadColors.ts";

/** What lies nearer is more likely to belong there: each pixel of the way counts as much as this. */
const pixelCost = 20;

/** How much it counts that a patch has about the colours that lie around the hole on that side. */
const colorCost = 0.5;

/** Around the middle of a patch so much is copied at once. */
const copiedPixels = 1;

/**
 * Fills a small hole from its edge, bit by bit, each with what the known patch has there that
 * fits best to what is around. Where a line ends at the hole it begins, so that the line goes
 * on before anything else takes its place.
 */
export function fillInwards(level: Level, { likes, isKnown }: Matches): void {
	const { width, height, data, hole, missing } = level;
	const isOpen = Uint8Array.from(hole);
	const known: number[] = [];
	for (let at = 0; at < isKnown.length; at++) if (isKnown[at]) known.push(at);
	/** How sure the colour of a pixel is. */
	const trust = Float32Array.from(hole, (open) => (open ? 0 : 1));
	const likely = likelyColors(level);
	const means = meansAround(level, known);
	let open = Array.from(missing);
	while (open.length) {
		let first = -1;
		let most = 0;
		for (const at of open) {
			const priority = urgencyOf(level, isOpen, trust, at);
			if (priority <= most) continue;
			most = priority;
			first = at;
		}
		if (first < 0) return;
		const x = first % width;
		const y = Math.trunc(first / width);
		// Patches at the picture's edge lie beside the pixel.
		const middleX = Math.min(Math.max(x, patchReach), width - patchReach - 1);
		const middleY = Math.min(Math.max(y, patchReach), height - patchReach - 1);
		const middle = middleY * width + middleX;
		const like = bestLike(level, isOpen, known, middle, likely, means);
		const sure = trustAround(trust, width, middle);
		for (let row = -patchReach; row <= patchReach; row++)
			for (let column = -patchReach; column <= patchReach; column++) {
				const at = middle + row * width + column;
				const isNear =
					Math.abs(middleX + column - x) <= copiedPixels &&
					Math.abs(middleY + row - y) <= copiedPixels;
				if (!isOpen[at] || !isNear) continue;
				const from = (like + at - middle) * 4;
				data.copyWithin(at * 4, from, from + 4);
				likes[at] = like + at - middle;
				trust[at] = sure;
				isOpen[at] = 0;
			}
		open = open.filter((at) => isOpen[at]);
	}
}

function trustAround(trust: Float32Array, width: number, middle: number) {
	let sum = 0;
	for (let y = -patchReach; y <= patchReach; y++)
		for (let x = -patchReach; x <= patchReach; x++)
			sum += trust[middle + y * width + x] ?? 0;
	return sum / (2 * patchReach + 1) ** 2;
}

/** How much a pixel should be among the next: 0 for those that are not at the edge. */
function urgencyOf(
	{ width, height, data }: Level,
	isOpen: Uint8Array,
	trust: Float32Array,
	at: number,
): number {
	const x = at % width;
	const y = Math.trunc(at / width);
	const isThere = (x: number, y: number) =>
		x >= 0 && y >= 0 && x < width && y < height && !isOpen[y * width + x];
	// Points away from what is there.
	const edgeX = Number(isThere(x - 1, y)) - Number(isThere(x + 1, y));
	const edgeY = Number(isThere(x, y - 1)) - Number(isThere(x, y + 1));
	const isAtEdge =
		isThere(x - 1, y) ||
		isThere(x + 1, y) ||
		isThere(x, y - 1) ||
		isThere(x, y + 1);
	if (!isAtEdge) return 0;
	const grey = (x: number, y: number) => {
		const from = (y * width + x) * 4;
		return (
			(data[from] as number) +
			(data[from + 1] as number) +
			(data[from + 2] as number)
		);
	};
	// Lines run across the direction in which colours change.
	let line = 0;
	for (let row = y - 2; row <= y + 2; row++)
		for (let column = x - 2; column <= x + 2; column++) {
			if (
				!isThere(column, row) ||
				!isThere(column + 1, row) ||
				!isThere(column, row + 1)
			)
				continue;
			const right = grey(column + 1, row) - grey(column, row);
			const down = grey(column, row + 1) - grey(column, row);
			line = Math.max(line, Math.abs(right * edgeY - down * edgeX));
		}
	return trustAround(trust, width, at) * (line + 5);
}

/** The known patch that differs least in those pixels that are there by now. */
function bestLike(
	{ width, data }: Level,
	isOpen: Uint8Array,
	known: readonly number[],
	middle: number,
	likely: Float32Array,
	means: Float32Array,
): number {
	const there: number[] = [];
	for (let y = -patchReach; y <= patchReach; y++)
		for (let x = -patchReach; x <= patchReach; x++)
			if (!isOpen[middle + y * width + x]) there.push(y * width + x);
	const middleX = middle % width;
	const middleY = Math.trunc(middle / width);
	let best = 0;
	let least = Number.POSITIVE_INFINITY;
	for (const candidate of known) {
		const x = (candidate % width) - middleX;
		const y = Math.trunc(candidate / width) - middleY;
		let sum = pixelCost * Math.sqrt(x * x + y * y) * there.length;
		for (let part = 0; part < 3; part++)
			sum +=
				colorCost *
				there.length *
				((means[candidate * 3 + part] as number) -
					(likely[middle * 3 + part] as number)) **
					2;
		for (const away of there) {
			const a = (middle + away) * 4;
			const b = (candidate + away) * 4;
			const red = (data[a] as number) - (data[b] as number);
			const green = (data[a + 1] as number) - (data[b + 1] as number);
			const blue = (data[a + 2] as number) - (data[b + 2] as number);
			const texture = (data[a + 3] as number) - (data[b + 3] as number);
			sum += red * red + green * green + blue * blue + texture * texture;
			if (sum >= least) break;
		}
		if (sum >= least) continue;
		least = sum;
		best = candidate;
	}
	return best;
}

/** The mean colours of patches, by the places of their middles. */
function meansAround({ width, height, data }: Level, known: readonly number[]) {
	const means = new Float32Array(width * height * 3);
	for (const middle of known)
		for (let y = -patchReach; y <= patchReach; y++)
			for (let x = -patchReach; x <= patchReach; x++) {
				const from = (middle + y * width + x) * 4;
				for (let part = 0; part < 3; part++)
					(means[middle * 3 + part] as number) +=
						(data[from + part] as number) / (2 * patchReach + 1) ** 2;
			}
	return means;
}

/** What the hole would look like if the colours around it ran into each other. */
function likelyColors(level: Level): Float32Array {
	const { width, height, hole, missing } = level;
	const data = Uint8ClampedArray.from(level.data);
	spreadColors({ ...level, data });
	const colors = new Float32Array(width * height * 3);
	for (let at = 0; at < width * height; at++)
		for (let part = 0; part < 3; part++)
			colors[at * 3 + part] = data[at * 4 + part] as number;
	for (let round = 0; round < 60; round++)
		for (const at of missing) {
			const x = at % width;
			const left = x > 0 && hole[at - 1] !== 2 ? at - 1 : at;
			const right = x < width - 1 && hole[at + 1] !== 2 ? at + 1 : at;
			const above = at >= width && hole[at - width] !== 2 ? at - width : at;
			const isBelow = at < width * (height - 1) && hole[at + width] !== 2;
			const below = isBelow ? at + width : at;
			for (let part = 0; part < 3; part++)
				colors[at * 3 + part] =
					((colors[left * 3 + part] as number) +
						(colors[right * 3 + part] as number) +
						(colors[above * 3 + part] as number) +
						(colors[below * 3 + part] as number)) /
					4;
		}
	return colors;
}
