import type { Size } from "../../render/placement.ts";

export interface Place {
	x: number;
	y: number;
}

/** A line of text: the corners of its box in their order, in fractions of the picture. */
export interface TextLine {
	corners: readonly Place[];
	/** In fractions of the picture's longer side. */
	length: number;
	height: number;
}

/** How sure the model is of single pixels, and of a line on the whole. */
const leastSure = 0.3;
const leastSureOnTheWhole = 0.9;
const fewestPixels = 24;
/**
 * The model takes clouds and rocks for letters, too, but marks them without straight edges: a
 * line of text fills its box, or is so long that it may be bent.
 */
const leastFilled = 0.8;
const longLine = 12;
/**
 * Slanted lines are marked with notches, which clouds and rocks have, too; but those are hardly
 * ever so long and straight while they slant by so much, as radians.
 */
const slantedLine = { leastFilled: 0.6, length: 3.5, angle: 0.08 };
/** A level box that is larger by less than this fits as well as a slanted one. */
const asLarge = 1.25;
/** The model marks the inside of a line; its letters reach further by so much. */
const outsideShare = 1.6;
/** The lines of text in a picture of which a model says how much each pixel belongs to one. */
export function linesOf(
	shares: Float32Array,
	size: Size,
	side: number,
): TextLine[] {
	const isSeen = new Uint8Array(shares.length);
	const lines: TextLine[] = [];
	for (let start = 0; start < shares.length; start++) {
		if (isSeen[start] || (shares[start] as number) < leastSure) continue;
		const pixels = [start];
		isSeen[start] = 1;
		let sum = 0;
		// Grows while it is walked through.
		for (const at of pixels) {
			sum += shares[at] as number;
			for (const next of [at - 1, at + 1, at - side, at + side]) {
				// The last of a row and the first of the next are no neighbours.
				const isAside = next === at - 1 || next === at + 1;
				if (isAside && Math.floor(next / side) !== Math.floor(at / side))
					continue;
				if (isSeen[next] || !((shares[next] as number) >= leastSure)) continue;
				isSeen[next] = 1;
				pixels.push(next);
			}
		}
		if (pixels.length < fewestPixels) continue;
		if (sum / pixels.length < leastSureOnTheWhole) continue;
		const line = boxAround(pixels, size, side);
		if (line) lines.push(line);
	}
	return lines;
}

/** The box around pixels that lies along them; nothing when they are no line of text. */
function boxAround(
	pixels: readonly number[],
	{ width, height }: Size,
	side: number,
): TextLine | undefined {
	const places = pixels.map((at) => {
		const y = Math.floor(at / side);
		return { x: at - y * side, y };
	});
	const mean = (of: (place: { x: number; y: number }) => number) =>
		places.reduce((sum, place) => sum + of(place), 0) / places.length;
	const middle = { x: mean(({ x }) => x), y: mean(({ y }) => y) };
	const across = mean(({ x }) => (x - middle.x) ** 2);
	const down = mean(({ y }) => (y - middle.y) ** 2);
	const both = mean(({ x, y }) => (x - middle.x) * (y - middle.y));
	// What is about as wide as high has no direction.
	const isLine = Math.hypot(across - down, 2 * both) > (across + down) / 2;
	const angle = isLine ? Math.atan2(2 * both, across - down) / 2 : 0;
	const slanted = spanOf(places, middle, angle);
	const level = spanOf(places, middle, 0);
	// A capital at the beginning makes a level line seem to fall.
	const isLevel = areaOf(level) < areaOf(slanted) * asLarge;
	const { cos, sin, left, right, top, bottom } = isLevel ? level : slanted;
	const [length, thickness] = [right - left + 1, bottom - top + 1];
	const filled = pixels.length / Math.min(areaOf(slanted), areaOf(level));
	const isSlanted =
		!isLevel &&
		Math.abs(angle) > slantedLine.angle &&
		length > slantedLine.length * thickness;
	const least = isSlanted ? slantedLine.leastFilled : leastFilled;
	if (filled < least && length < longLine * thickness) return undefined;
	const more =
		1 + (length * thickness * outsideShare) / (2 * (length + thickness));
	const corners = [
		{ along: left - more, aside: top - more },
		{ along: right + more, aside: top - more },
		{ along: right + more, aside: bottom + more },
		{ along: left - more, aside: bottom + more },
	].map(({ along, aside }) => ({
		x: (middle.x + 0.5 + along * cos - aside * sin) / width,
		y: (middle.y + 0.5 + along * sin + aside * cos) / height,
	}));
	return {
		corners,
		length: (length + 2 * more) / side,
		height: (thickness + 2 * more) / side,
	};
}

/** How far pixels reach from their middle, along a line with this angle and across it. */
function spanOf(places: readonly Place[], middle: Place, angle: number) {
	const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
	let [left, right, top, bottom] = [0, 0, 0, 0];
	for (const place of places) {
		const [x, y] = [place.x - middle.x, place.y - middle.y];
		const along = x * cos + y * sin;
		const aside = y * cos - x * sin;
		left = Math.min(left, along);
		right = Math.max(right, along);
		top = Math.min(top, aside);
		bottom = Math.max(bottom, aside);
	}
	return { cos, sin, left, right, top, bottom };
}

const areaOf = ({ left, right, top, bottom }: ReturnType<typeof spanOf>) =>
	(right - left + 1) * (bottom - top + 1);

/** The middle of a box. */
export const middleOf = (corners: readonly Place[]): Place => ({
	x: corners.reduce((sum, { x }) => sum + x, 0) / corners.length,
	y: corners.reduce((sum, { y }) => sum + y, 0) / corners.length,
});

/** Whether a place is on the same side of all four edges. */
export function isInside(
	{ x, y }: Place,
	{ corners }: Pick<TextLine, "corners">,
): boolean {
	return corners.every((from, at) => {
		const to = corners[(at + 1) % corners.length] ?? from;
		return (to.x - from.x) * (y - from.y) >= (to.y - from.y) * (x - from.x);
	});
}
