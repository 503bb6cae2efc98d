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
import type { Piece } from "./pieceAtPlace.ts";
import type { Ask } from "./piecesOfSubject.ts";

/** Colours that are so much rarer in the subject than around it (as a logarithm) may be what is behind it … */
const rareOdds = 1.5;
/** … and around such a place those that are half as rare; between two people, all that are rarer at all. */
const rim = {
	open: { rings: 2, odds: rareOdds / 2 },
	closed: { rings: 60, odds: 0 },
};
const mostTurns = 3;
/** Smaller pieces, by the picture, are eyes and buttons, and larger ones are somebody. */
const [least, most] = [0.0006, 0.05];
/** Each answer takes time. */
const mostPieces = 6;
/** What goes on outside the subject by more than this share is none of it. */
const mostOutside = 0.5;
/** So far around a scrap lie those between whom it is … */
const besidePixels = 6;
/** … and each of them has so much of its edge. */
const leastOfEdge = 0.15;

/**
 * Takes out what is seen of the background between people and beside their hair. It has colours that
 * they hardly have, and goes on behind them, while a hat or a bag doesn't; or it is closed in between
 * two of the `things` that the subject is made of.
 */
export async function withoutBackgroundScraps(
	picture: Picture,
	subject: RoughMask,
	size: Size,
	things: readonly Piece[],
	ask: Ask,
): Promise<Float32Array> {
	const colors = readColors(picture, size);
	const mine = things.filter(({ verdict }) => verdict > 0);
	const seen = stretch(subject.shares, subject, size);
	const gone = new Float32Array(seen.length);
	// Without the first scraps, their colours are rarer still, and tell of others.
	for (let turn = 0; turn < mostTurns; turn++) {
		const left = seen.map((share, at) => share * (1 - (gone[at] as number)));
		const telling = colorOdds(colors, left);
		const isUnlike = (at: number, limit: number) =>
			(left[at] as number) > 0.5 && (telling[at] as number) < -limit;
		let isFound = false;
		for (const scrap of scrapsOf(left, size, isUnlike, turn > 0)) {
			const isClosed = liesBetween(scrap, mine, size);
			if (!isClosed && (turn || !(await goesOnOutside(scrap, left, size, ask))))
				continue;
			isFound = true;
			let edge = [...scrap.keys()].filter((at) => scrap[at]);
			for (const at of edge) gone[at] = 1;
			const { rings, odds } = isClosed ? rim.closed : rim.open;
			for (let ring = 0; ring < rings && edge.length; ring++)
				edge = ringAround(edge, size.width, ring, (to) => {
					if (gone[to] !== 0 || !isUnlike(to, odds)) return false;
					gone[to] = 1;
					return true;
				});
		}
		if (!isFound) break;
	}
	const away = stretch(gone, size, subject);
	return subject.shares.map((share, at) => share * (1 - (away[at] as number)));
}

/** What may be the background, the largest first; `areThin`: also narrow strips, once its colours are well known. */
function scrapsOf(
	subject: Float32Array,
	size: Size,
	isUnlike: (at: number, limit: number) => boolean,
	areThin: boolean,
): Float32Array[] {
	const unlike = subject.map((_, at) => Number(isUnlike(at, rareOdds)));
	const isThin = thinParts(unlike, size);
	const { partAt, sizes } = numberedParts(
		size.width,
		Array.from(unlike, (is, at) => is === 1 && (areThin || !isThin[at])),
	);
	return [...sizes.entries()]
		.filter(([, each]) => each > (areThin ? 0.5 : 1) * least * subject.length)
		.filter(([, each]) => each < most * subject.length)
		.sort(([, one], [, other]) => other - one)
		.slice(0, mostPieces)
		.map(([piece]) => Float32Array.from(partAt, (of) => Number(of === piece)));
}

/** Whether most of what hangs together with a scrap lies outside the subject. */
async function goesOnOutside(
	scrap: Float32Array,
	subject: Float32Array,
	size: Size,
	ask: Ask,
): Promise<boolean> {
	const middle = roomiestPlace(scrap, new Float32Array(scrap.length), size);
	if (middle === undefined) return false;
	const answers = await ask(placeAt(middle, size));
	const outside = answers.map(({ mask }) => shareOutside(mask, scrap, subject));
	const sum = outside.reduce((all, share) => all + share, 0);
	return sum > mostOutside * answers.length;
}

/** Whether a scrap has different things on its sides. */
function liesBetween(
	scrap: Float32Array,
	things: readonly Piece[],
	{ width }: Size,
): boolean {
	const reached = scrap.slice();
	let edge = [...scrap.keys()].filter((at) => scrap[at]);
	for (let ring = 0; ring < besidePixels; ring++)
		edge = ringAround(edge, width, ring, (to) => {
			if (reached[to] !== 0) return false;
			reached[to] = 1;
			return true;
		});
	const beside = things.map(() => 0);
	for (const at of edge) {
		let [nearest, surest] = [-1, 0.5];
		for (const [number, { shares }] of things.entries()) {
			const share = shares[at] as number;
			if (share > surest) [nearest, surest] = [number, share];
		}
		if (nearest >= 0) (beside[nearest] as number)++;
	}
	const ends = beside.filter((count) => count > leastOfEdge * edge.length);
	return ends.length > 1;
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
