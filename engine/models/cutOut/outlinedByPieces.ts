import { boxBlur } from "../../mask/boxBlur.ts";
import { shareOf, sureness } from "../../mask/parts/sureness.ts";
import { thinParts } from "../../mask/parts/thinParts.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import type { Size } from "../../render/placement.ts";
import { between, type Piece } from "./pieceAtPlace.ts";
import { type Ask, piecesOfSubject } from "./piecesOfSubject.ts";

/** How much a piece counts, beside what was seen before, which counts no more than the other. */
const [knowledge, mostBefore] = [6, 4];
/** Once so much of the subject is known, what no piece takes in is doubted, more and more, up to that. */
const mostDoubt = 2;
const complete = [0.8, 0.95] as const;
/** A piece that belongs to the subject by more than that is known to. */
const belongingVerdict = 0.5;
/** So near to where a piece ends, hair and fur go on. */
const rimPixels = 2;

interface Outlined extends RoughMask {
	/** So much of the subject are things whose outline is known. */
	known: number;
}

/**
 * Who looks for a subject knows what it is, but only roughly where it ends. Another one tells
 * exactly where things end, but not which of them count. Each thing that it finds in the subject
 * belongs to it or doesn't, as a whole. `size` is that of its answers, and `things` are those that
 * are known already.
 */
export async function outlinedByPieces(
	subject: RoughMask,
	size: Size,
	things: readonly Piece[],
	ask: Ask,
): Promise<Outlined> {
	const seen = stretch(subject.shares, subject, size);
	const pieces = await piecesOfSubject(seen, size, things, ask);
	const known = knownPart(seen, pieces);
	const unknown = between(complete, known);
	const pro = coveredBy(pieces, (verdict) => verdict, seen.length);
	const con = coveredBy(pieces, (verdict) => -verdict, seen.length);
	// Who looks for whole things overlooks legs and straws.
	const isThin = thinParts(seen, size);
	const taken = pro.map(Math.ceil);
	const around = boxBlur(taken, size.width, size.height, rimPixels);
	const said = seen.map((_, at) => {
		const near = around[at] as number;
		const beyondRim = 1 - 4 * near * (1 - near);
		if (pro[at]) return knowledge * beyondRim * (pro[at] as number);
		if (isThin[at]) return 0;
		return -Math.max(
			knowledge * (con[at] as number),
			mostDoubt * beyondRim * unknown,
		);
	});
	const change = stretch(said, size, subject);
	return {
		...subject,
		known,
		shares: subject.shares.map((share, at) => {
			const before = sureness(share);
			const counted = Math.min(mostBefore, Math.max(-mostBefore, before));
			return shareOf(counted + (change[at] as number));
		}),
	};
}

/** How much the pieces say for each place, each of them as much as `weigh` finds in its verdict. */
function coveredBy(
	pieces: readonly Piece[],
	weigh: (verdict: number) => number,
	length: number,
): Float32Array {
	const covered = new Float32Array(length);
	for (const { shares, verdict } of pieces) {
		const weight = weigh(verdict);
		if (weight <= 0) continue;
		for (const [at, share] of shares.entries()) {
			const much = weight * Math.min(1, 4 * share - 2);
			if (much > (covered[at] as number)) covered[at] = much;
		}
	}
	return covered;
}

/** How much of the subject the pieces take in. */
function knownPart(seen: Float32Array, pieces: readonly Piece[]): number {
	const mine = pieces.filter(({ verdict }) => verdict > belongingVerdict);
	let [all, known] = [0, 0];
	for (const [at, share] of seen.entries()) {
		if (share < 0.5) continue;
		all++;
		if (mine.some(({ shares }) => (shares[at] as number) > 0.5)) known++;
	}
	return known / Math.max(1, all);
}
