import { lengthOf } from "./lines.ts";

/** Pieces of one crack lie no further apart than they are long, nor than this, by the print's longer side, … */
const widestGapShare = 0.25;
/** … and none of them turns by more than this towards the other, in radians. */
const mostTurnedRadians = 0.25;
/** What lies so near to each other, in pixels, is one piece, … */
const samePiecePixels = 7;
/** … which leads somewhere when it is longer than this, by the print's longer side. */
const shortestPieceShare = 0.08;
/** So many pixels of a piece before its end tell where it leads, and fewer say nothing. */
const tellingPixels = 24;
const leastTellingPixels = 12;
/** An end is as wide as the crack, whose middle counts. */
const endPixels = 6;
/** The way between two pieces winds by so many pixels at most … */
const mostAsidePixels = 4;
/** … and only for something that is so much lighter, of 255. */
const levelsPerStepAside = 3;

interface Lines {
	width: number;
	height: number;
	/** How much lighter each pixel is than the print around it. */
	lighter: Float32Array;
}

/**
 * Cracks go on where nobody sees them well, as on a bright forehead, and leave single marks there.
 * Gives the pixels between pieces that lead to each other, with one of them.
 */
export function joinCracks(
	lines: readonly (readonly number[])[],
	print: Lines,
): { way: number[]; piece: readonly number[] }[] {
	const { width, height } = print;
	const side = Math.max(width, height);
	const longest = widestGapShare * side;
	const pieces = chained(lines, width).filter(
		(piece) => lengthOf(piece, width) > shortestPieceShare * side,
	);
	return pieces.flatMap((one, at) =>
		pieces.slice(at + 1).flatMap((other) => {
			const gap = nearest(one, other, width);
			const shorter = Math.min(lengthOf(one, width), lengthOf(other, width));
			if (gap.length > Math.min(longest, shorter)) return [];
			const from = middleNear(one, gap.from, endPixels, width);
			const to = middleNear(other, gap.to, endPixels, width);
			const isLed =
				turnAt(one, from, to, width) < mostTurnedRadians &&
				turnAt(other, to, from, width) < mostTurnedRadians;
			return isLed ? [{ way: wayBetween(from, to, print), piece: one }] : [];
		}),
	);
}

/** What all but touches, in one. */
function chained(
	lines: readonly (readonly number[])[],
	width: number,
): number[][] {
	const pieces: number[][] = [];
	for (const line of lines) {
		const near = pieces.filter(
			(piece) => nearest(line, piece, width).length < samePiecePixels,
		);
		for (const piece of near) pieces.splice(pieces.indexOf(piece), 1);
		pieces.push([...line, ...near.flat()]);
	}
	return pieces;
}

function nearest(
	one: readonly number[],
	other: readonly number[],
	width: number,
) {
	let best = { from: 0, to: 0, length: Number.POSITIVE_INFINITY };
	for (const from of one)
		for (const to of other) {
			const length = distance(from, to, width);
			if (length < best.length) best = { from, to, length };
		}
	return best;
}

const distance = (from: number, to: number, width: number) =>
	Math.hypot(
		(from % width) - (to % width),
		Math.floor(from / width) - Math.floor(to / width),
	);

/** The middle of what a piece has so near to a place. */
function middleNear(
	piece: readonly number[],
	place: number,
	reach: number,
	width: number,
): number {
	const near = piece.filter((at) => distance(at, place, width) < reach);
	const meanOf = (value: (at: number) => number) =>
		Math.round(near.reduce((sum, at) => sum + value(at), 0) / near.length);
	return (
		meanOf((at) => Math.floor(at / width)) * width + meanOf((at) => at % width)
	);
}

/** By how much a piece would have to turn at its end to lead to a place. */
function turnAt(
	piece: readonly number[],
	end: number,
	to: number,
	width: number,
): number {
	const before = middleNear(piece, end, tellingPixels, width);
	if (distance(before, end, width) < leastTellingPixels / 2)
		return Number.POSITIVE_INFINITY;
	const angle = (from: number, to: number) =>
		Math.atan2(
			Math.floor(to / width) - Math.floor(from / width),
			(to % width) - (from % width),
		);
	const turn = Math.abs(angle(end, to) - angle(before, end));
	return Math.min(turn, 2 * Math.PI - turn);
}

/** The lightest way from one place to another that is about straight. */
function wayBetween(
	from: number,
	to: number,
	{ width, height, lighter }: Lines,
): number[] {
	const [x, y] = [from % width, Math.floor(from / width)];
	const [right, down] = [(to % width) - x, Math.floor(to / width) - y];
	const length = Math.round(Math.hypot(right, down));
	const pixelAt = (along: number, aside: number) => {
		const column = Math.round(x + (along * right - aside * down) / length);
		const row = Math.round(y + (along * down + aside * right) / length);
		const isInside = column >= 0 && row >= 0 && column < width && row < height;
		return isInside ? row * width + column : from;
	};
	const asides = Array.from({ length: 2 * mostAsidePixels + 1 }, (_, at) => at);
	const cameFrom: number[][] = [];
	let sums = asides.map((aside): number =>
		aside === mostAsidePixels ? 0 : -1e9,
	);
	for (let along = 1; along <= length; along++) {
		const best = asides.map((aside) =>
			[aside, aside - 1, aside + 1].reduce((one, other) =>
				(sums[other] ?? -1e9) - levelsPerStepAside * Math.abs(other - aside) >
				(sums[one] as number) - levelsPerStepAside * Math.abs(one - aside)
					? other
					: one,
			),
		);
		cameFrom.push(best);
		sums = best.map(
			(before, aside) =>
				(sums[before] as number) -
				levelsPerStepAside * Math.abs(before - aside) +
				(lighter[pixelAt(along, aside - mostAsidePixels)] as number),
		);
	}
	const way: number[] = [];
	for (let along = length, aside = mostAsidePixels; along > 0; along--) {
		way.push(pixelAt(along, aside - mostAsidePixels));
		aside = cameFrom[along - 1]?.[aside] as number;
	}
	return way;
}
