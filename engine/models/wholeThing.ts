import type { RoughMask } from "../mask/refineMask.ts";
import { stretch } from "../mask/stretch.ts";
import { piecesOf } from "./piecesOf.ts";
import { withoutCrumbs } from "./withoutCrumbs.ts";
import { withoutHoles } from "./withoutHoles.ts";

/** One answer to a tap: a part of a thing, the thing, or all that hangs together with it. */
export interface Answer {
	mask: RoughMask;
	/** How good the model thinks that it is; about 1 for the best. */
	score: number;
}

/** Places that are likelier than the first are sure, those that are less likely than the other are none. */
const [sure, possible] = [0.73, 0.27];
/** An answer of which less is sure is none. */
const leastSure = 0.4;
/** Whoever taps a window means the house: how much it counts when one answer is e times as large. */
const largeness = 0.06;
/** An end that was overlooked, such as a hand or a beak, is smaller than this beside the rest. */
const largestEnd = 0.15;

/**
 * The answer that is the whole thing, as far as one can tell: a clear one, a large one, one that
 * stands out as `subject` does. It gets its ends back.
 */
export function wholeThing(
	answers: readonly Answer[],
	subject?: RoughMask,
): RoughMask {
	const [first] = answers as [Answer];
	const standsOut = subject && stretch(subject.shares, subject, first.mask);
	const worth = answers.map((answer) => worthOf(answer, standsOut));
	const { mask } = answers[worth.indexOf(Math.max(...worth))] ?? first;
	const thing = withoutCrumbs(mask);
	return standsOut
		? withoutHoles(withEnds(thing, standsOut), standsOut)
		: thing;
}

function worthOf({ mask, score }: Answer, subject?: Float32Array): number {
	let [certain, likely, all, shared, outside] = [0, 0, 0, 0, 0];
	for (const [at, share] of mask.shares.entries()) {
		if (share > sure) certain++;
		if (share > possible) likely++;
		const standsOut = subject?.[at] ?? 0;
		if (share > 0.5) {
			all++;
			shared += standsOut;
		} else outside += standsOut;
	}
	if (!all || certain < leastSure * likely) return Number.NEGATIVE_INFINITY;
	const size = Math.log(all / mask.shares.length);
	return score + certain / likely + shared / (all + outside) + largeness * size;
}

/** Takes in the small pieces of the subject that touch a thing, and is as sure of it as the subject. */
function withEnds(mask: RoughMask, subject: Float32Array): RoughMask {
	const { width, shares } = mask;
	const isThing = Array.from(shares, (share) => share > 0.5);
	const isLeft = isThing.map(
		(isThing, at) => !isThing && (subject[at] as number) > 0.5,
	);
	const { pieceOf, sizes } = piecesOf(width, isLeft);
	const touching = new Set<number>();
	for (const [at, piece] of pieceOf.entries()) {
		if (piece < 0) continue;
		const x = at % width;
		const isBeside =
			isThing[at - width] ||
			isThing[at + width] ||
			(x > 0 && isThing[at - 1]) ||
			(x < width - 1 && isThing[at + 1]);
		if (isBeside) touching.add(piece);
	}
	const size = isThing.filter(Boolean).length;
	const isEnd = sizes.map(
		(each, piece) => touching.has(piece) && each < largestEnd * size,
	);
	return {
		...mask,
		shares: shares.map((share, at) =>
			isThing[at] || isEnd[pieceOf[at] as number]
				? Math.max(share, subject[at] as number)
				: share,
		),
	};
}
