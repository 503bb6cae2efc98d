import type { Raster } from "../fill/raster.ts";

/** Letters may be lighter or darker than so many greys, of which the best is taken. */
const greys = [45, 85, 125, 165, 190, 215];
/** At their edges letters differ at least by so much from what is around. */
const leastContrast = 50;
/** So many pixels around letters are mixed with them, or show that they were here. */
const softEdge = 2;
/** Outlines and shadows reach so far at most, by the line's height. */
const mostOutline = 0.2;
/** They end where the mean grey changes no more than this within two pixels. */
const change = 6;
/** Ground between letters that is narrower than this goes with them, by the line's height. */
const narrow = 0.06;
/** Ground inside and outside of a letter differs by less than this. */
const sameGround = 30;
/** Letters cover about so much of their line. What covers less or more is something else. */
const leastCovered = 0.15;
const mostCovered = 0.85;
/** Nowhere in a line is a gap as long as this, by the line's height. */
const longestGap = 0.6;

/**
 * Which pixels belong to the letters of a line of text, with their outlines and shadows: 255
 * for each. The picture shows the line lying level, with `around` pixels of its surroundings on
 * all sides. Nothing when letters and ground can't be told apart for sure.
 */
export function lettersIn(
	picture: Raster,
	around: number,
): Uint8Array<ArrayBuffer> | undefined {
	const { width, height, data } = picture;
	const lineHeight = height - 2 * around;
	const grey = new Uint8Array(width * height);
	for (let at = 0; at < grey.length; at++)
		grey[at] =
			((data[at * 4] as number) +
				2 * (data[at * 4 + 1] as number) +
				(data[at * 4 + 2] as number)) >>
			2;
	let best = { clarity: 0, contrast: 0, isLetter: new Uint8Array() };
	for (const limit of greys)
		for (const isLight of [true, false]) {
			const isLetter = grey.map((value) => Number(value > limit === isLight));
			const found = standingAlone(isLetter, grey, width);
			if (found.clarity > best.clarity) best = { ...found, isLetter };
		}
	if (best.contrast < leastContrast) return undefined;
	// What reaches out of the line may be a letter that runs into the ground.
	const letters = best.isLetter.map((value, at) => {
		const x = at % width;
		const y = (at - x) / width;
		const isInside =
			Math.min(x, width - 1 - x) >= around &&
			Math.min(y, height - 1 - y) >= around;
		return isInside ? value : 0;
	});
	if (!fillsLine(letters, width, around)) return undefined;
	const covered = withOutline(letters, grey, width, lineHeight);
	const count = covered.reduce((sum, value) => sum + value, 0);
	const share = count / (lineHeight * (width - 2 * around));
	if (share < leastCovered || share > mostCovered) return undefined;
	return covered.map((value) => value * 255);
}

/** How clearly those parts stand out that don't reach the picture's edge, as letters don't. */
function standingAlone(isLetter: Uint8Array, grey: Uint8Array, width: number) {
	const isSeen = Uint8Array.from(isLetter, (value) => 1 - value);
	const height = grey.length / width;
	let [differences, edges, alone, all] = [0, 0, 0, 0];
	const steps = [-1, 1, -width, width];
	const pixels = new Int32Array(grey.length);
	for (let start = 0; start < grey.length; start++) {
		if (isSeen[start]) continue;
		pixels[0] = start;
		let size = 1;
		isSeen[start] = 1;
		let [sum, count, reachesOut] = [0, 0, false];
		for (let walked = 0; walked < size; walked++) {
			const at = pixels[walked] as number;
			const x = at % width;
			const y = (at - x) / width;
			if (x < 2 || y < 2 || x > width - 3 || y > height - 3) {
				reachesOut = true;
				if (x < 1 || y < 1 || x > width - 2 || y > height - 2) continue;
			}
			for (const step of steps) {
				const next = at + step;
				if (!isLetter[next]) {
					// Edges are soft: the full colours lie a pixel further.
					const inside = grey[at - step] as number;
					const outside = grey[next + step] ?? inside;
					sum += Math.abs(inside - outside);
					count++;
				} else if (!isSeen[next]) {
					isSeen[next] = 1;
					pixels[size++] = next;
				}
			}
		}
		all += size;
		if (reachesOut) continue;
		alone += size;
		differences += sum;
		edges += count;
	}
	const contrast = edges && differences / edges;
	return { contrast, clarity: (edges * contrast ** 3 * alone) / (all || 1) };
}

function fillsLine(letters: Uint8Array, width: number, around: number) {
	const height = letters.length / width;
	let [gap, longest] = [0, 0];
	for (let x = around; x < width - around; x++) {
		gap++;
		for (let y = around; y < height - around; y++)
			if (letters[y * width + x]) gap = 0;
		longest = Math.max(longest, gap);
	}
	return longest < longestGap * (height - 2 * around);
}

/** Grows letters, pixel by pixel, to where the ground begins. */
function withOutline(
	letters: Uint8Array<ArrayBuffer>,
	grey: Uint8Array,
	width: number,
	lineHeight: number,
): Uint8Array<ArrayBuffer> {
	const most = Math.ceil(lineHeight * mostOutline);
	const distance = new Uint8Array(letters.length);
	const means: number[] = [];
	let edge = [...letters.keys()].filter((at) => letters[at]);
	for (const at of edge) distance[at] = 1;
	for (let ring = 2; ring < 2 + most; ring++) {
		const next: number[] = [];
		let sum = 0;
		// Taking corners every other time keeps it round.
		const corners =
			ring % 2 ? [-width - 1, -width + 1, width - 1, width + 1] : [];
		for (const at of edge)
			for (const step of [-1, 1, -width, width, ...corners]) {
				const to = at + step;
				const isAcross = Math.abs((to % width) - (at % width)) > 1;
				if (isAcross || distance[to] !== 0) continue;
				distance[to] = ring;
				sum += grey[to] as number;
				next.push(to);
			}
		means.push(next.length ? sum / next.length : (means.at(-1) ?? 0));
		edge = next;
	}
	const last = means.findLastIndex(
		(mean, at) => Math.abs(mean - (means[at - 2] ?? mean)) > change,
	);
	const reach = Math.max(softEdge, last);
	const covered = distance.map((ring) => Number(ring > 0 && ring <= reach + 1));
	fillGaps(covered, grey, width, lineHeight * narrow);
	return covered;
}

/**
 * Narrow gaps between letters go with them, and so does what they enclose, as their outline may
 * be all that stands out.
 */
function fillGaps(
	letters: Uint8Array,
	grey: Uint8Array,
	width: number,
	narrow: number,
): void {
	for (let at = 0, last = -width; at < letters.length; at++) {
		if (!letters[at]) continue;
		const isSameRow = Math.floor(last / width) === Math.floor(at / width);
		if (isSameRow && at - last <= narrow) letters.fill(1, last, at);
		last = at;
	}
	const isOpen = new Uint8Array(letters.length);
	const open = [0];
	isOpen[0] = 1;
	// Grows while it is walked through.
	for (const at of open)
		for (const next of [at - 1, at + 1, at - width, at + width]) {
			if (isOpen[next] !== 0 || letters[next]) continue;
			isOpen[next] = 1;
			open.push(next);
		}
	// What looks like the ground around, is: the inside of an "O".
	for (let start = 0; start < letters.length; start++) {
		if (isOpen[start] || letters[start]) continue;
		const inside = [start];
		isOpen[start] = 1;
		for (const at of inside)
			for (const next of [at - 1, at + 1, at - width, at + width]) {
				if (isOpen[next] || letters[next]) continue;
				isOpen[next] = 1;
				inside.push(next);
			}
		const columns = inside.map((at) => at % width);
		const [left, right] = [Math.min(...columns), Math.max(...columns)];
		const ground = open.filter((at) => {
			const x = at % width;
			return !letters[at] && x >= left && x <= right;
		});
		const mean = (pixels: readonly number[]) =>
			pixels.reduce((sum, at) => sum + (grey[at] as number), 0) / pixels.length;
		if (Math.abs(mean(inside) - mean(ground)) < sameGround) continue;
		for (const at of inside) letters[at] = 1;
	}
}
