import { boxBlur } from "../mask/boxBlur.ts";
import type { RoughMask } from "../mask/refineMask.ts";
import { stretch } from "../mask/stretch.ts";
import type { Size } from "../render/placement.ts";
import { between, type Piece } from "./pieceAt.ts";
import { type Ask, type Place, piecesAround } from "./piecesAround.ts";
import { thinParts } from "./thinParts.ts";
import { shareOf, sureness } from "./withPeople.ts";

/** How much a piece counts beside what was seen before. */
const knowledge = 5;
/** Once so much of the subject is known, what no piece takes in is doubted, more and more. */
const complete = [0.6, 0.95] as const;
/** A piece that belongs to the subject by more than that is known to. */
const belongs = 0.5;
/** Two of them leave a seam at most about so broad, which is amid them when they take in so much around it. */
const seam = 3;
const amid = [0.5, 0.7] as const;

interface Outlined extends RoughMask {
	/** So much of the subject are things whose outline is known. */
	known: number;
}

/**
 * Who looks for a subject knows what it is, but only roughly where it ends. Another one tells
 * exactly where things end, but not which of them count. Each thing that it finds in and around
 * the subject belongs to it or doesn't, as a whole. `size` is that of its answers, and `people`
 * are places on each of them.
 */
export async function withPieces(
	subject: RoughMask,
	size: Size,
	people: readonly (readonly Place[])[],
	ask: Ask,
): Promise<Outlined> {
	const seen = stretch(subject.shares, subject, size);
	const pieces = await piecesAround(seen, size, people, ask);
	// Who looks for whole things overlooks legs and straws.
	const isThin = thinParts(seen, size);
	const known = knownPart(seen, pieces);
	const unknown = between(complete, known);
	const taken = seen.map((_, at) =>
		pieces.reduce(
			(most, { shares, verdict }) =>
				(shares[at] as number) > 0.5 ? Math.max(most, verdict) : most,
			0,
		),
	);
	const around = boxBlur(taken, size.width, size.height, seam);
	const said = seen.map((_, at) => {
		let [pro, con] = [0, 0];
		for (const { shares, verdict } of pieces) {
			const much = verdict * Math.max(0, 2 * (shares[at] as number) - 1);
			pro = Math.max(pro, much);
			con = Math.max(con, -much);
		}
		if (isThin[at]) return knowledge * pro;
		const left =
			1 - Math.max(taken[at] as number, between(amid, around[at] as number));
		return knowledge * (pro - Math.max(con, left * unknown));
	});
	const change = stretch(said, size, subject);
	return {
		...subject,
		known,
		shares: subject.shares.map((share, at) =>
			shareOf(sureness(share) + (change[at] as number)),
		),
	};
}

/** How much of the subject the pieces take in. */
function knownPart(seen: Float32Array, pieces: readonly Piece[]): number {
	const mine = pieces.filter(({ verdict }) => verdict > belongs);
	let [all, known] = [0, 0];
	for (const [at, share] of seen.entries()) {
		if (share < 0.5) continue;
		all++;
		if (mine.some(({ shares }) => (shares[at] as number) > 0.5)) known++;
	}
	return known / Math.max(1, all);
}
