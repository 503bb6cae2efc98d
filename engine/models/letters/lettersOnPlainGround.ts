import { evenGround, stillGround } from "../../fill/ground/evenGround.ts";
import type { Raster } from "../../fill/raster.ts";
import { ringAround } from "../../mask/parts/ringAround.ts";

/** The edge of a line's box, by its height: there is more ground than letters. */
const edgeHeights = 0.12;
/** So much of what lies there has the ground's colour, at each end of the line. */
const leastGroundShare = 0.5;
/** What differs less from the ground is ground: from 0 to 255 … */
const groundUnevenness = 14;
/** … and by the letters' own contrast. Their edges, outlines and shadows differ less than they do. */
const [coreShare, softShare] = [0.5, 0.22];
const mostOutline = 0.15;
/** A glow reaches so far at most, by the line's height, and ends where its colour changes by less within so many pixels. */
const mostGlow = 0.5;
const [leastGlow, glowStep] = [1.2, 3];
/** Unless its colour changes by more than this on the whole, there is none. */
const faintestGlow = 5;
/** Leaves and stones aren't plain: no more of them than this would be left without letters. */
const leastEvenShare = 0.75;
const leastContrast = 40;
/** Letters cover about so much of their line. */
const coveredShare = { least: 0.04, most: 0.5 };
/** A part with so much of itself in the line belongs to it … */
const mostlyInside = 0.5;
/** … and one with less does so, too, where it begins there and has the letters' colour. */
const leastShareInside = 0.08;
const sameColor = 50;
/** Where more than this of what stands out in a line can't be a letter, nothing is sure. */
const mostLeft = 0.12;
/** Nowhere in a line is a gap as long as this, by the line's height. */
const longestGap = 1;

/** Whose a pixel is. */
const [own, others] = [1, 2];

type Color = readonly [red: number, green: number, blue: number];
type Box = { left: number; top: number; right: number; bottom: number };

/**
 * The letters of a line on a plain ground, such as a sign: all that differs from the ground,
 * with outlines and shadows, also where it reaches out of the line. The picture shows the line
 * lying level, with `around` pixels of its surroundings on all sides. Nothing when the ground
 * isn't plain.
 */
export function lettersOnPlainGround(
	picture: Raster,
	around: number,
	softEdge = 2,
): Uint8Array<ArrayBuffer> | undefined {
	const { width, height } = picture;
	const line: Box = {
		left: around,
		top: around,
		right: width - around,
		bottom: height - around,
	};
	const difference = differenceFromGround(picture, line);
	if (!difference) return undefined;
	const inLine = [...placesIn(line, width)];
	const contrast = percentile(
		inLine.map((at) => difference[at] as number),
		0.95,
	);
	if (contrast < leastContrast) return undefined;
	const limit = Math.max(groundUnevenness, contrast * softShare);
	const ground = inLine.filter(
		(at) => (difference[at] as number) < stillGround,
	);
	const even = ground.filter((at) => (difference[at] as number) <= limit);
	if (even.length < leastEvenShare * ground.length) return undefined;
	const core = difference.map((value) => Number(value > contrast * coreShare));
	const parts = partsOf(core, width, line);
	const sure = parts.filter(
		({ inside, pixels }) => inside > mostlyInside * pixels.length,
	);
	const colour = colourOf(
		sure.flatMap(({ pixels }) => pixels),
		picture,
	);
	const isAlike = ({ pixels }: Part) => {
		const its = colourOf(pixels, picture);
		return colour.every(
			(value, at) => Math.abs(value - (its[at] as number)) < sameColor,
		);
	};
	const letters = parts.filter((part) => {
		if (sure.includes(part)) return true;
		const { inside, pixels, box } = part;
		if (inside < leastShareInside * pixels.length) return false;
		const reachesOn =
			box.left > 0 && box.top > 0 && box.right < width && box.bottom < height;
		if (!reachesOn || encloses(box, line)) return false;
		return isAlike(part);
	});
	// Of what hangs together with a frame, letters are what lies in the middle of the line.
	const cut = new Uint8Array(width * height);
	for (const part of parts)
		if (part.deep && !letters.includes(part))
			for (const at of part.pixels) cut[at] = Number(isWithin(at, line, width));
	for (const piece of partsOf(cut, width, line))
		if (piece.deep > mostlyInside * piece.inside && isAlike(piece))
			letters.push(piece);
	const sum = (some: readonly Part[], of: "inside" | "deep") =>
		some.reduce((sum, part) => sum + part[of], 0);
	// A frame around the line may reach into its edge.
	if (sum(letters, "deep") < (1 - mostLeft) * sum(parts, "deep"))
		return undefined;
	const found = sum(letters, "inside");
	if (found < coveredShare.least * inLine.length) return undefined;
	if (found > coveredShare.most * inLine.length) return undefined;
	const owner = core.map((value) => value * others);
	for (const { pixels } of letters) for (const at of pixels) owner[at] = own;
	if (!fillsLine(owner, line, width)) return undefined;
	const soft = Math.ceil((line.bottom - line.top) * mostOutline);
	grow(owner, width, soft, (at) => (difference[at] as number) > limit);
	grow(owner, width, softEdge, () => true);
	const glow = glowAround(owner, picture, line.bottom - line.top);
	grow(owner, width, glow, () => true);
	return owner.map((value) => (value === own ? 255 : 0));
}

const encloses = (box: Box, line: Box) =>
	box.left < line.left &&
	box.right > line.right &&
	(box.top < line.top || box.bottom > line.bottom);

const bandOf = ({ top, bottom }: Box) =>
	Math.max(2, Math.round((bottom - top) * edgeHeights));

function isWithin(at: number, line: Box, width: number): boolean {
	const [x, y] = [at % width, Math.floor(at / width)];
	return x >= line.left && x < line.right && y >= line.top && y < line.bottom;
}

function* placesIn({ left, top, right, bottom }: Box, width: number) {
	for (let y = top; y < bottom; y++)
		for (let x = left; x < right; x++) yield y * width + x;
}

/** How much each pixel differs from the ground; nothing when that isn't plain. */
function differenceFromGround(
	picture: Raster,
	line: Box,
): Uint8Array | undefined {
	const { width, height } = picture;
	const band = bandOf(line);
	const places = [...placesIn(line, width)];
	const atEdge = places.filter((at) => {
		const [x, y] = [at % width, Math.floor(at / width)];
		return (
			Math.min(x - line.left, line.right - 1 - x) < band ||
			Math.min(y - line.top, line.bottom - 1 - y) < band
		);
	});
	const { differenceAt } = evenGround(picture, atEdge, places);
	const isPlain = [0, 1].every((end) => {
		const there = atEdge.filter((at) => Number(at % width > width / 2) === end);
		const ground = there.filter((at) => differenceAt(at) < stillGround);
		return ground.length >= leastGroundShare * there.length;
	});
	if (!isPlain) return undefined;
	return Uint8Array.from({ length: width * height }, (_, at) =>
		Math.min(255, differenceAt(at)),
	);
}

interface Part {
	pixels: number[];
	box: Box;
	/** So many of them lie in the line, and so many not only at its edge. */
	inside: number;
	deep: number;
}

/** All that hangs together, also by corners. */
function partsOf(standsOut: Uint8Array, width: number, line: Box): Part[] {
	const isOpen = Uint8Array.from(standsOut);
	const height = standsOut.length / width;
	const band = bandOf(line);
	const parts: Part[] = [];
	for (let start = 0; start < isOpen.length; start++) {
		if (!isOpen[start]) continue;
		isOpen[start] = 0;
		const pixels = [start];
		const box = { left: width, top: height, right: 0, bottom: 0 };
		let [inside, deep] = [0, 0];
		// Grows while it is walked through.
		for (const at of pixels) {
			const [x, y] = [at % width, Math.floor(at / width)];
			box.left = Math.min(box.left, x);
			box.right = Math.max(box.right, x + 1);
			box.top = Math.min(box.top, y);
			box.bottom = Math.max(box.bottom, y + 1);
			const within = Math.min(
				x - line.left,
				line.right - 1 - x,
				y - line.top,
				line.bottom - 1 - y,
			);
			if (within >= 0) inside++;
			if (within >= band) deep++;
			for (
				let down = Math.max(0, y - 1);
				down < Math.min(height, y + 2);
				down++
			)
				for (
					let across = Math.max(0, x - 1);
					across < Math.min(width, x + 2);
					across++
				) {
					const next = down * width + across;
					if (!isOpen[next]) continue;
					isOpen[next] = 0;
					pixels.push(next);
				}
		}
		parts.push({ pixels, box, inside, deep });
	}
	return parts;
}

const colourOf = (pixels: readonly number[], { data }: Raster): Color =>
	[0, 1, 2].map((channel) =>
		percentile(
			pixels.map((at) => data[at * 4 + channel] as number),
			0.5,
		),
	) as unknown as Color;

const percentile = (values: readonly number[], share: number) =>
	Uint8Array.from(values).sort()[Math.floor(values.length * share)] ?? 0;

function fillsLine(owner: Uint8Array, line: Box, width: number): boolean {
	let [gap, longest] = [0, 0];
	for (let x = line.left; x < line.right; x++) {
		gap++;
		for (let y = line.top; y < line.bottom; y++)
			if (owner[y * width + x] === own) gap = 0;
		longest = Math.max(longest, gap);
	}
	return longest < longestGap * (line.bottom - line.top);
}

/**
 * How far a glow or a soft shadow goes on around letters, in pixels: its colour comes ever nearer
 * to the ground's, which is the same everywhere.
 */
function glowAround(
	owner: Uint8Array,
	{ width, data }: Raster,
	lineHeight: number,
): number {
	const isKnown = Uint8Array.from(owner);
	let edge = [...owner.keys()].filter((at) => owner[at] === own);
	const means: Color[] = [];
	for (let ring = 0; ring < lineHeight * mostGlow + glowStep; ring++) {
		edge = ringAround(edge, width, ring, (to) => {
			if (isKnown[to] !== 0) return false;
			isKnown[to] = 1;
			return true;
		});
		if (edge.length < lineHeight) break;
		const sums = [0, 0, 0];
		for (const at of edge)
			for (const channel of sums.keys())
				(sums[channel] as number) += data[at * 4 + channel] as number;
		means.push(sums.map((sum) => sum / edge.length) as unknown as Color);
	}
	const end = means.findIndex((mean, at) => {
		const next = means[at + glowStep];
		return (
			!next ||
			mean.every(
				(value, channel) =>
					Math.abs(value - (next[channel] as number)) < leastGlow,
			)
		);
	});
	const [first, last] = [means[0], means[end]];
	const isSeen = first?.some(
		(value, channel) =>
			Math.abs(value - ((last?.[channel] as number) ?? value)) > faintestGlow,
	);
	return isSeen ? end + glowStep : 0;
}

/** Lets all that has an owner grow by so many pixels, where nobody else is before it. */
function grow(
	owner: Uint8Array,
	width: number,
	by: number,
	isFree: (at: number) => boolean,
): void {
	let edge = [...owner.keys()].filter((at) => owner[at]);
	for (let ring = 0; ring < by && edge.length; ring++)
		edge = ringAround(edge, width, ring, (to, at) => {
			if (owner[to] !== 0 || !isFree(to)) return false;
			owner[to] = owner[at] as number;
			return true;
		});
}
