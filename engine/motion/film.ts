import { evenSide } from "../protocol/evenSide.ts";
import { type Size, sizeWithin } from "../render/placement.ts";

// What the film of a photo is like, wherever it is made.

export const filmRate = 30;
export const pictureCount = 5 * filmRate;

/** A film shows a part of its photo at a time, and that as sharp as it can. */
const longestSide = { photo: 1600, film: 1280 };

/** How large a photo is needed. */
export const photoSizeOf = (photo: Size) => evenSize(photo, longestSide.photo);
export const filmSizeOf = (photo: Size) => evenSize(photo, longestSide.film);

function evenSize(picture: Size, longest: number): Size {
	const { width, height } = sizeWithin(picture, longest);
	return { width: evenSide(width), height: evenSide(height) };
}
