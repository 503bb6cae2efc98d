import type { Area } from "../render/placement.ts";
import { fillHole } from "./fillHole.ts";
import type { Raster } from "./raster.ts";

/** How many pixels a picture gets on each side. */
export interface Margins {
	top: number;
	right: number;
	bottom: number;
	left: number;
}

/**
 * What goes on beyond a side is what lies near it: so much of the picture, by the margin. The
 * sky has no meadow above it.
 */
const nearby = 2.2;
const leastNearby = 0.18;
/** Above and below, less: right under a sky there are mountains. */
const mostAbove = 0.2;
const bands = 4;
const aroundBand = 0.5;

/**
 * Lets a picture go on beyond its sides. `known` is the whole new picture, in which the old one
 * stands already; only what is new changes. `apart` is 2 for each pixel of the new picture that
 * there is only once, such as people: they are not copied.
 */
export function growRaster(
	whole: Raster,
	{ top, right, bottom, left }: Margins,
	apart?: Uint8Array,
): void {
	const { width, height } = whole;
	const across = width - left - right;
	const down = height - top - bottom;
	const near = (margin: number, side: number) =>
		Math.min(side, Math.round(Math.max(margin * nearby, side * leastNearby)));
	for (const { from, to, seenFrom, seenTo } of bandsOf(down)) {
		const seen = { top: top + seenFrom, height: seenTo - seenFrom };
		// What is below in the new part is unknown as well; the next band fills it for good.
		const missing = { top: top + from, height: seenTo - from };
		const kept = to - from;
		const [beforeLeft, beforeRight] = [near(left, across), near(right, across)];
		if (left)
			fillArea(
				whole,
				{ ...seen, left: 0, width: left + beforeLeft },
				{ ...missing, left: 0, width: left },
				apart,
				kept,
			);
		if (right)
			fillArea(
				whole,
				{
					...seen,
					left: width - right - beforeRight,
					width: right + beforeRight,
				},
				{ ...missing, left: width - right, width: right },
				apart,
				kept,
			);
	}
	const along = { left: 0, width };
	const close = (margin: number) =>
		Math.min(near(margin, down), Math.ceil(down * mostAbove));
	if (top)
		fillArea(
			whole,
			{ ...along, top: 0, height: top + close(top) },
			{ ...along, top: 0, height: top },
			apart,
		);
	if (bottom) {
		const seen = close(bottom);
		fillArea(
			whole,
			{ ...along, top: height - bottom - seen, height: bottom + seen },
			{ ...along, top: height - bottom, height: bottom },
			apart,
		);
	}
}

/** Beside a photo, things lie as high as in it: its rows are gone through band by band. */
function bandsOf(height: number) {
	const size = Math.ceil(height / bands);
	const around = Math.round(size * aroundBand);
	return Array.from({ length: bands }, (_, band) => {
		const from = Math.min(height, band * size);
		const to = Math.min(height, from + size);
		return {
			from,
			to,
			seenFrom: Math.max(0, from - around),
			seenTo: Math.min(height, to + around),
		};
	}).filter(({ from, to }) => to > from);
}

/** Fills what is missing of a part, by the rest of that part. */
function fillArea(
	{ width, data }: Raster,
	part: Area,
	missing: Area,
	apart?: Uint8Array,
	/** So many of the missing rows are taken. */
	kept = missing.height,
): void {
	const piece = {
		width: part.width,
		height: part.height,
		data: new Uint8ClampedArray(part.width * part.height * 4),
	};
	const hole = new Uint8Array(part.width * part.height);
	const start = (row: number) => (part.top + row) * width + part.left;
	for (let row = 0; row < part.height; row++) {
		const from = start(row);
		const to = row * part.width;
		piece.data.set(data.subarray(from * 4, (from + part.width) * 4), to * 4);
		if (apart) hole.set(apart.subarray(from, from + part.width), to);
	}
	for (let row = 0; row < missing.height; row++) {
		const to =
			(missing.top - part.top + row) * part.width + missing.left - part.left;
		hole.fill(1, to, to + missing.width);
	}
	fillHole(piece, hole);
	const column = missing.left - part.left;
	for (let row = 0; row < kept; row++) {
		const from = (missing.top - part.top + row) * part.width + column;
		const to = (missing.top + row) * width + missing.left;
		const pixels = piece.data.subarray(from * 4, (from + missing.width) * 4);
		data.set(pixels, to * 4);
	}
}
