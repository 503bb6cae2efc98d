import type { Raster } from "../../fill/raster.ts";
import { ringAround } from "../../mask/parts/ringAround.ts";
import { colorGroups, differenceAt } from "./colorGroups.ts";

/** Letters may be lighter or darker than so many greys, or have one of so many colours. */
const greys = [45, 85, 125, 165, 190, 215];
const colors = 6;
/** At their edges letters differ at least by so much from what is around. */
const contrastOnSigns = 50;
/** Outlines and shadows reach so far at most, by the line's height. */
const mostOutline = 0.25;
/** They end where the colour changes no more than this within two pixels … */
const leastColorChange = 6;
/** … or, on busy ground, than this share of what the ground differs by itself. */
const groundNoiseShare = 0.2;
/** Ground between letters that is narrower than this goes with them, by the line's height. */
const narrowGapHeights = 0.06;
/** What outlines enclose is at least so large, by their own size, and of one colour. */
const leastEnclosed = 0.4;
const sameColor = 45;
const leastAlike = 0.6;
/** Letters cover about so much of their line. What covers less or more is something else. */
const leastCovered = 0.08;
const mostCovered = 0.75;
/** Where they cover so much with their outlines, and so many times their own size, that is the ground. */
const mostWithOutline = 0.66;
const mostGrown = 1.75;
/** So much of what has their colour are letters, which don't reach out of their line. */
const leastAlone = { onSigns: 0.6, overFilms: 0.5 };
/** Nowhere in a line is a gap as long as this, by the line's height. */
const longestGap = 0.6;

interface Ground {
	leastContrast?: number;
	/** What lies over a film often has a wide outline, and no sign below. */
	liesOver?: boolean;
}

/**
 * Which pixels belong to the letters of a line of text, with their outlines and shadows: 255
 * for each. The picture shows the line lying level, with `around` pixels of its surroundings on
 * all sides. So many pixels around letters are mixed with them. Nothing when letters and ground
 * can't be told apart for sure.
 */
export function lettersOnAnyGround(
	picture: Raster,
	around: number,
	softEdge = 2,
	{ leastContrast = contrastOnSigns, liesOver = false }: Ground = {},
): Uint8Array<ArrayBuffer> | undefined {
	const { width, height } = picture;
	const lineHeight = height - 2 * around;
	const lineSize = lineHeight * (width - 2 * around);
	let best: Uint8Array<ArrayBuffer> | undefined;
	let clearest = 0;
	for (const isLetter of guesses(picture, around)) {
		const found = standingAlone(isLetter, picture);
		if (found.clarity <= clearest || found.contrast < leastContrast) continue;
		if (found.share < leastAlone[liesOver ? "overFilms" : "onSigns"]) continue;
		// What reaches out of the line may be a letter that runs into the ground.
		const letters = isLetter.map((value, at) => {
			const x = at % width;
			const y = (at - x) / width;
			const isInside =
				Math.min(x, width - 1 - x) >= around &&
				Math.min(y, height - 1 - y) >= around;
			return isInside ? value : 0;
		});
		const share = letters.reduce((sum, value) => sum + value, 0) / lineSize;
		if (share < leastCovered || share > mostCovered) continue;
		if (!fillsLine(letters, width, around)) continue;
		best = letters;
		clearest = found.clarity;
	}
	if (!best) return undefined;
	fillOutlines(best, picture);
	const { covered, isGlow } = withOutline(best, picture, lineHeight, softEdge);
	fillGaps(covered, width, lineHeight * narrowGapHeights);
	const share = shareOf(covered, width, around);
	const own = shareOf(best, width, around);
	const isSign = !liesOver && !isGlow;
	if (isSign && share > mostWithOutline && share > mostGrown * own)
		return undefined;
	return covered.map((value) => value * 255);
}

/** How much of a line is covered. */
function shareOf(covered: Uint8Array, width: number, around: number): number {
	const height = covered.length / width;
	let [count, all] = [0, 0];
	for (let y = around; y < height - around; y++)
		for (let x = around; x < width - around; x++) {
			all++;
			count += covered[y * width + x] as number;
		}
	return count / all;
}

/** What may be the letters, 1 for each of their pixels. */
function* guesses(
	picture: Raster,
	around: number,
): Generator<Uint8Array<ArrayBuffer>> {
	const { width, height, data } = picture;
	const grey = new Uint8Array(width * height);
	for (let at = 0; at < grey.length; at++)
		grey[at] =
			((data[at * 4] as number) +
				2 * (data[at * 4 + 1] as number) +
				(data[at * 4 + 2] as number)) >>
			2;
	for (const limit of greys)
		for (const isLight of [true, false])
			yield grey.map((value) => Number(value > limit === isLight));
	const groups = colorGroups(picture, around, colors);
	for (let group = 0; group < colors; group++)
		yield groups.map((value) => Number(value === group));
}

/** How clearly those parts stand out that don't reach the picture's edge, as letters don't. */
function standingAlone(isLetter: Uint8Array, picture: Raster) {
	const { width, height } = picture;
	const isSeen = Uint8Array.from(isLetter, (value) => 1 - value);
	let [differences, edges, alone, all] = [0, 0, 0, 0];
	const steps = [-1, 1, -width, width];
	const pixels = new Int32Array(isLetter.length);
	for (let start = 0; start < isLetter.length; start++) {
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
					sum += differenceAt(picture, at - step, next + step);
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
	const share = alone / (all || 1);
	return { contrast, share, clarity: edges * contrast ** 3 * share };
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

/** Grows letters, pixel by pixel, to where the ground begins; a glow fades into that, a sign doesn't. */
function withOutline(
	letters: Uint8Array<ArrayBuffer>,
	{ width, data }: Raster,
	lineHeight: number,
	softEdge: number,
): { covered: Uint8Array<ArrayBuffer>; isGlow: boolean } {
	const most = Math.max(softEdge, Math.ceil(lineHeight * mostOutline));
	const distance = new Uint8Array(letters.length);
	const rings: number[][] = [];
	let edge = [...letters.keys()].filter((at) => letters[at]);
	for (const at of edge) distance[at] = 1;
	for (let ring = 2; ring < 4 + most; ring++) {
		const next = ringAround(edge, width, ring, (to) => {
			if (distance[to] !== 0) return false;
			distance[to] = ring;
			return true;
		});
		if (next.length < 2 * lineHeight) break;
		rings.push(next);
		edge = next;
	}
	const beyond = rings.slice(softEdge);
	const [outline, shadow] = [outlineOf(beyond, data), shadowOf(beyond, data)];
	const reach = softEdge + Math.max(outline, shadow);
	return {
		covered: distance.map((ring) => Number(ring > 0 && ring <= reach + 1)),
		isGlow: shadow > outline,
	};
}

/** How many rings around letters have the colour of the first one, which ends after them. */
function outlineOf(rings: readonly number[][], data: Raster["data"]): number {
	const [first] = rings;
	if (!first) return 0;
	const { middle } = colorsOf(first, data);
	const alike = rings.map(
		(ring) =>
			ring.filter((at) =>
				middle.every(
					(value, color) =>
						Math.abs(value - (data[at * 4 + color] as number)) < sameColor,
				),
			).length / ring.length,
	);
	const most = alike[0] as number;
	if (most < leastAlike) return 0;
	const end = alike.findIndex((share) => share < most / 2);
	return end < 0 ? 0 : end + 1;
}

/** How many rings around letters are ever less like what is next to them. */
function shadowOf(rings: readonly number[][], data: Raster["data"]): number {
	const colors = rings.map((ring) => colorsOf(ring, data));
	const end = colors.findIndex(({ means, spread }, at) => {
		const after = colors[at + 2];
		if (!after) return true;
		const changed = means.map((mean, color) =>
			Math.abs(mean - (after.means[color] as number)),
		);
		return (
			Math.max(...changed) <=
			Math.max(leastColorChange, groundNoiseShare * spread)
		);
	});
	return Math.max(0, end);
}

/** What colour some pixels have, and how much they differ from it. */
function colorsOf(pixels: readonly number[], data: Raster["data"]) {
	const values = [0, 1, 2].map((color) =>
		Uint8Array.from(pixels, (at) => data[at * 4 + color] as number),
	);
	const meanOf = (values: Uint8Array) =>
		values.reduce((sum, value) => sum + value, 0) / values.length;
	const means = values.map(meanOf);
	const [, green] = means as [number, number, number];
	const spread = meanOf(
		(values[1] as Uint8Array).map((value) => Math.abs(value - green)),
	);
	const middle = values.map(
		(values) => values.sort()[values.length >> 1] as number,
	);
	return { means, middle, spread };
}

/**
 * An outline may be all that stands out: then what it encloses belongs to the letters, but not
 * the ground inside of an "O".
 */
function fillOutlines(letters: Uint8Array, { width, data }: Raster): void {
	const isSeen = Uint8Array.from(letters);
	const partFrom = (start: number) => {
		const part = [start];
		isSeen[start] = 1;
		// Grows while it is walked through.
		for (const at of part)
			for (const next of [at - 1, at + 1, at - width, at + width]) {
				if (isSeen[next] !== 0) continue;
				isSeen[next] = 1;
				part.push(next);
			}
		return part;
	};
	partFrom(0);
	const enclosed: { part: number[]; middle: number[] }[] = [];
	for (let start = 0; start < letters.length; start++) {
		if (isSeen[start]) continue;
		const part = partFrom(start);
		enclosed.push({ part, middle: colorsOf(part, data).middle });
	}
	const sizeOf = (some: typeof enclosed) =>
		some.reduce((sum, { part }) => sum + part.length, 0);
	const size = letters.reduce((sum, value) => sum + value, 0);
	if (sizeOf(enclosed) < leastEnclosed * size) return;
	const like = (to: readonly number[]) =>
		enclosed.filter(({ middle }) =>
			middle.every(
				(value, color) => Math.abs(value - (to[color] as number)) < sameColor,
			),
		);
	const alike = enclosed
		.map(({ middle }) => like(middle))
		.reduce((most, some) => (sizeOf(some) > sizeOf(most) ? some : most), []);
	if (sizeOf(alike) < leastAlike * sizeOf(enclosed)) return;
	for (const { part } of alike) for (const at of part) letters[at] = 1;
}

/** Narrow gaps between letters go with them. */
function fillGaps(letters: Uint8Array, width: number, narrow: number): void {
	for (let at = 0, last = -width; at < letters.length; at++) {
		if (!letters[at]) continue;
		const isSameRow = Math.floor(last / width) === Math.floor(at / width);
		if (isSameRow && at - last <= narrow) letters.fill(1, last, at);
		last = at;
	}
}
