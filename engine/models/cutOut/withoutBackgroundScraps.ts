import { colorOdds } from "../../mask/colorOdds.ts";
import { readColors } from "../../mask/colors.ts";
import { placeAt } from "../../mask/parts/areas.ts";
import { numberedParts } from "../../mask/parts/partsOf.ts";
import { ringAround } from "../../mask/parts/ringAround.ts";
import { roomiestPlace } from "../../mask/parts/roomiestPlace.ts";
import { thinParts } from "../../mask/parts/thinParts.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import type { Size } from "../../render/placement.ts";
import type { Picture } from "../pictures/modelPicture.ts";
import type { Ask } from "./piecesOfSubject.ts";

/** Colours that are so much rarer in the subject than around it (as a logarithm) may be what is behind it … */
const rareOdds = 1.5;
/** … and around such a place those that are half as rare. */
const rimPixels = 2;
/** Smaller pieces, by the picture, are eyes and buttons, and larger ones are somebody. */
const [least, most] = [0.0006, 0.05];
/** Each answer takes time. */
const mostPieces = 6;
/** What goes on outside the subject by more than this share is none of it. */
const mostOutside = 0.5;

/**
 * Takes out what is seen of the background between people and beside their hair. It has colours that
 * they hardly have, and goes on behind them, while a hat or a bag doesn't.
 */
export async function withoutBackgroundScraps(
	picture: Picture,
	subject: RoughMask,
	size: Size,
	ask: Ask,
): Promise<Float32Array> {
	const seen = stretch(subject.shares, subject, size);
	const telling = colorOdds(readColors(picture, size), seen);
	const isUnlike = (at: number, limit: number) =>
		(seen[at] as number) > 0.5 && (telling[at] as number) < -limit;
	const unlike = seen.map((_, at) => Number(isUnlike(at, rareOdds)));
	const isThin = thinParts(unlike, size);
	const { partAt, sizes } = numberedParts(
		size.width,
		Array.from(unlike, (is, at) => is === 1 && !isThin[at]),
	);
	const pieces = [...sizes.entries()]
		.filter(([, each]) => each > least * seen.length)
		.filter(([, each]) => each < most * seen.length)
		.sort(([, one], [, other]) => other - one)
		.slice(0, mostPieces);
	const gone = new Float32Array(seen.length);
	for (const [piece] of pieces) {
		const own = Float32Array.from(partAt, (of) => Number(of === piece));
		const middle = roomiestPlace(own, new Float32Array(own.length), size);
		if (middle === undefined) continue;
		const answers = await ask(placeAt(middle, size));
		const outside = answers.map(({ mask }) => shareOutside(mask, own, seen));
		const mean = outside.reduce((sum, share) => sum + share, 0);
		if (mean <= mostOutside * answers.length) continue;
		let edge = [...own.keys()].filter((at) => own[at]);
		for (const at of edge) gone[at] = 1;
		for (let ring = 0; ring < rimPixels; ring++)
			edge = ringAround(edge, size.width, ring, (to) => {
				if (gone[to] !== 0 || !isUnlike(to, rareOdds / 2)) return false;
				gone[to] = 1;
				return true;
			});
	}
	const left = stretch(gone, size, subject);
	return subject.shares.map((share, at) => share * (1 - (left[at] as number)));
}

/** How much of what hangs together with a piece lies outside the subject. */
function shareOutside(
	{ shares }: RoughMask,
	piece: Float32Array,
	subject: Float32Array,
): number {
	let [all, outside] = [0, 0];
	for (const [at, share] of shares.entries()) {
		if (share < 0.5 || piece[at]) continue;
		all++;
		if ((subject[at] as number) < 0.5) outside++;
	}
	return outside / Math.max(1, all);
}
