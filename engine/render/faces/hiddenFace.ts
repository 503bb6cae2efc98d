import type { FaceBox } from "../../protocol/faceBlur.ts";

/*
 * A face is made of so few large dots, which flow into each other, that nobody can tell any
 * more whose it is: what is gone can't be worked out again from the picture.
 */

/** The area that the dots of a face fill, and how many there are in a row and a column. */
export interface HiddenFace {
	/** In fractions of the picture, from its top left corner. */
	left: number;
	top: number;
	width: number;
	height: number;
	dots: number;
}

/** The dots reach beyond the face, where they fade into the picture. */
const dotsGrowth = 1.4;
/** From the centre to the area's edge, this is where they begin to fade. */
export const fadeFrom = 0.78;
/** A dot's colour is the mean of so many looks across and down. */
export const looksEach = 12;
const [mostDots, leastDots] = [7, 3];
/** What hides the whole picture still lets guess what it is about. */
const dotsOfAll = 24;

export function hiddenFace(
	{ cx, cy, w, h }: FaceBox,
	blurRadius: number,
): HiddenFace {
	const [width, height] = [w * dotsGrowth, h * dotsGrowth];
	const dots = Math.round(
		mostDots + ((leastDots - mostDots) * blurRadius) / 100,
	);
	return {
		left: cx - width / 2,
		top: cy - height / 2,
		width,
		height,
		dots: w > 1 ? dotsOfAll : dots,
	};
}
