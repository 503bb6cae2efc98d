import type { Size } from "../render/placement.ts";

/** Larger photos would take too much of a phone's memory at once. */
export const mostPixels = 4096 ** 2;

/** Whether a photo is worked on piece by piece. */
export const isLarge = ({ width, height }: Size): boolean =>
	width * height > mostPixels;
