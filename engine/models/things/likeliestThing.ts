import { clearness, possibleShare } from "../../mask/parts/clearness.ts";
import { numberedParts } from "../../mask/parts/partsOf.ts";
import { touches } from "../../mask/parts/touches.ts";
import { withoutHoles } from "../../mask/parts/withoutHoles.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import type { Answer } from "../answers/outlinesAt.ts";

/** An answer of which less is sure is none. */
const leastSure = 0.4;
/** How much it counts that an answer is also the model's only one when it may give no other. */
const sameAsOnly = 0.6;
/** Fingers don't hit things on purpose that take much less than this share of a picture … */
const fingertipShare = 0.025;
/** … and so much it counts: whoever taps a window means the house. */
const smallnessWeight = 0.45;
/**
 * Who taps a glass means it without the cable beside it: another tap adds what is missing. A smaller
 * answer is a thing of its own when it is as sure and clear as that, has such a share of the larger
 * one, and is hardly less like the only one.
 */
const ownThing = { score: 0.8, clear: 0.7, share: [0.28, 0.78], unlike: 0.05 };
/**
 * Two bags that stand side by side are two things: then the model is about as sure of one as of
 * both, sees it that clearly, and by so much more clearly.
 */
const oneOfSeveral = { lessSure: 0.02, clear: 0.84, clearer: 0.1 };
/** Of which so much looks like people, that is somebody. */
const mostlyPeople = 0.5;
/**
 * An end that was overlooked, such as a hand, is smaller than this beside the rest; one that another
 * answer knows, such as the foot of a glass, may be larger.
 */
const largestEnd = { new: 0.15, known: 0.25 };

/**
 * Which of the answers to a tap is the whole thing, and nothing but that, as far as one can tell.
 * `only` is what the model says when it may give one answer.
 */
export function likeliestThing(
	only: RoughMask,
	answers: readonly Answer[],
	place: { x: number; y: number },
	people?: RoughMask,
): RoughMask {
	const { width, height } = only;
	const at =
		Math.min(height - 1, Math.floor(place.y * height)) * width +
		Math.min(width - 1, Math.floor(place.x * width));
	const seen = answers
		.map(({ mask, score }) => lookAt(pieceAt(mask, at), score, only))
		.filter(({ size, clear }) => size > 0 && clear >= leastSure)
		.sort((one, other) => other.size - one.size);
	let [best] = seen.toSorted((one, other) => other.worth - one.worth);
	if (!best) return only;
	// Trousers are no thing of their own.
	if (people && isSomebody(best.thing, people)) return best.thing;
	const [least, most] = ownThing.share as [number, number];
	for (const each of seen) {
		const share = each.size / best.size;
		const isOneOfSeveral =
			each.score > best.score - oneOfSeveral.lessSure &&
			each.clear > oneOfSeveral.clear &&
			each.clear > best.clear + oneOfSeveral.clearer;
		const isOwn =
			each.score > ownThing.score &&
			each.clear > ownThing.clear &&
			(isOneOfSeveral || each.likeness > best.likeness - ownThing.unlike);
		if (share > least && share < most && isOwn) best = each;
	}
	return best.thing;
}

function isSomebody({ shares, ...size }: RoughMask, people: RoughMask) {
	const likely = stretch(people.shares, people, size);
	let [all, shared] = [0, 0];
	for (const [at, share] of shares.entries()) {
		all += share;
		shared += share * (likely[at] as number);
	}
	return shared > mostlyPeople * all;
}

/**
 * A thing with its ends and without holes, where the model has overlooked any: `subject` is all that
 * stands out in the picture, and `seen` are all answers.
 */
export function completed(
	thing: RoughMask,
	seen: readonly RoughMask[],
	subject: RoughMask,
): RoughMask {
	const standsOut = stretch(subject.shares, subject, thing);
	return withoutHoles(withEnds(thing, standsOut, seen), standsOut);
}

/** What hangs together with a place: a model also sees what only looks alike. */
function pieceAt(mask: RoughMask, at: number): RoughMask {
	const { width, shares } = mask;
	const { partAt } = numberedParts(
		width,
		Array.from(shares, (share) => share > possibleShare),
	);
	const piece = partAt[at] as number;
	return {
		...mask,
		shares: shares.map((share, at) =>
			piece >= 0 && partAt[at] === piece ? share : 0,
		),
	};
}

function lookAt(thing: RoughMask, score: number, only: RoughMask) {
	const { shares } = thing;
	let [size, shared, either] = [0, 0, 0];
	for (const [at, share] of shares.entries()) {
		const is = share > 0.5 ? 1 : 0;
		const other = only.shares[at] as number;
		size += is;
		shared += Math.min(is, other);
		either += Math.max(is, other);
	}
	const clear = clearness(thing);
	const likeness = shared / Math.max(1e-6, either);
	const worth =
		score +
		clear +
		sameAsOnly * likeness -
		smallnessWeight * Math.log(1 + (fingertipShare * shares.length) / size);
	return { thing, score, size, clear, likeness, worth };
}

/**
 * Takes in the small pieces of the subject that touch a thing, and is as sure of it as the subject.
 */
function withEnds(
	mask: RoughMask,
	subject: Float32Array,
	seen: readonly RoughMask[],
): RoughMask {
	const { width, shares } = mask;
	const isThing = Array.from(shares, (share) => share > 0.5);
	const isLeft = isThing.map(
		(isThing, at) => !isThing && (subject[at] as number) > 0.5,
	);
	const { partAt, sizes } = numberedParts(width, isLeft);
	const known = sizes.map(() => 0);
	const touching = new Set<number>();
	for (const [at, piece] of partAt.entries()) {
		if (piece < 0) continue;
		if (touches(isThing, width, at)) touching.add(piece);
		if (seen.some(({ shares }) => (shares[at] as number) > possibleShare))
			(known[piece] as number)++;
	}
	const size = isThing.filter(Boolean).length;
	const isEnd = sizes.map((each, piece) => {
		const isKnown = (known[piece] as number) > each / 2;
		const largest = largestEnd[isKnown ? "known" : "new"];
		return touching.has(piece) && each < largest * size;
	});
	return {
		...mask,
		shares: shares.map((share, at) =>
			isThing[at] || isEnd[partAt[at] as number]
				? Math.max(share, subject[at] as number)
				: share,
		),
	};
}
