import type { Area, Size } from "../../render/placement.ts";

/** In fractions of the picture. */
export interface Place {
	x: number;
	y: number;
}

/** The middle of a mask's pixel, in fractions of the picture. */
export const placeAt = (at: number, { width, height }: Size): Place => ({
	x: ((at % width) + 0.5) / width,
	y: (Math.floor(at / width) + 0.5) / height,
});

export const sizeOf = ({ width, height }: Area) => width * height;
export const centreOf = ({ left, top, width, height }: Area) => ({
	x: left + width / 2,
	y: top + height / 2,
});

/** How much of the picture is in both areas. */
export function shared(one: Area, other: Area): number {
	const across =
		Math.min(one.left + one.width, other.left + other.width) -
		Math.max(one.left, other.left);
	const down =
		Math.min(one.top + one.height, other.top + other.height) -
		Math.max(one.top, other.top);
	return Math.max(0, across) * Math.max(0, down);
}

export const isIn = ({ left, top, width, height }: Area, { x, y }: Place) =>
	x > left && x < left + width && y > top && y < top + height;

export const grown = (
	{ left, top, width, height }: Area,
	by: number,
): Area => ({
	left: left - by * width,
	top: top - by * height,
	width: (1 + 2 * by) * width,
	height: (1 + 2 * by) * height,
});
