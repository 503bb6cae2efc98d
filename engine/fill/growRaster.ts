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
	const beside = { top, height: down };
	if (left)
		fillArea(
			...([
				whole,
				{ ...beside, left: 0, width: left + near(left, across) },
			] as const),
			...([{ ...beside, left: 0, width: left }, apart] as const),
		);
	if (right) {
		const from = width - right;
		const seen = near(right, across);
		fillArea(
			...([
				whole,
				{ ...beside, left: from - seen, width: right + seen },
			] as const),
			...([{ ...beside, left: from, width: right }, apart] as const),
		);
	}
	const along = { left: 0, width };
	if (top)
		fillArea(
			...([
				whole,
				{ ...along, top: 0, height: top + near(top, down) },
			] as const),
			...([{ ...along, top: 0, height: top }, apart] as const),
		);
	if (bottom) {
		const from = height - bottom;
		const seen = near(bottom, down);
		fillArea(
			...([
				whole,
				{ ...along, top: from - seen, height: bottom + seen },
			] as const),
			...([{ ...along, top: from, height: bottom }, apart] as const),
		);
	}
}

/** Fills what is missing of a part, by the rest of that part. */
function fillArea(
	{ width, data }: Raster,
	part: Area,
	missing: Area,
	apart?: Uint8Array,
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
	for (let row = 0; row < part.height; row++)
		data.set(
			piece.data.subarray(row * part.width * 4, (row + 1) * part.width * 4),
			start(row) * 4,
		);
}
