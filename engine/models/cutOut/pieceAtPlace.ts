import type { Answer } from "../answers/outlinesAt.ts";

/** Something that hangs together, and whether it is the subject. */
export interface Piece {
	shares: Float32Array;
	/** From 1, surely, to -1, surely not. */
	verdict: number;
	/** Its outline is known well enough for not asking again. */
	isClear: boolean;
}

/** Places that are likelier than the first are sure, those that are less likely than the other are none. */
const [sure, possible] = [0.73, 0.27];
/** So much of a piece is sure when its outline is known. */
const leastClear = 0.75;
/** How much a piece counts by that, from not at all to fully. */
const clearRange = [0.4, 0.8] as const;
/** A piece of which more than this is seen as the subject belongs to it … */
const belongingShare = 0.75;
/** … and one of which no more than so much is doesn't. */
const otherShares = [0.4, 0.1] as const;

/**
 * Of all that may lie at a place, what is as a whole the subject or none of it, clear, and large.
 * What is known already doesn't count again.
 */
export function pieceAtPlace(
	at: number,
	answers: readonly Answer[],
	subject: Float32Array,
	isKnown: Uint8Array,
): Piece | undefined {
	let best: Piece | undefined;
	let most = Number.NEGATIVE_INFINITY;
	for (const { mask, score } of answers) {
		if ((mask.shares[at] as number) < 0.5) continue;
		let [clear, possibly, size, likely] = [0, 0, 0, 0];
		const shares = mask.shares.map((share, place) => {
			if (share > sure) clear++;
			if (share > possible) possibly++;
			if (isKnown[place]) return 0;
			if (share > 0.5) {
				size++;
				likely += subject[place] as number;
			}
			return share;
		});
		if (!size) continue;
		const oneSided = Math.abs((2 * likely) / size - 1);
		const worth =
			3 * oneSided + (2 * clear) / possibly + score + 0.1 * Math.log(size);
		if (worth <= most) continue;
		most = worth;
		const share = likely / size;
		const verdict = share > belongingShare ? 1 : -between(otherShares, share);
		best = {
			shares,
			verdict: verdict * between(clearRange, clear / possibly),
			isClear: clear > leastClear * possibly,
		};
	}
	return best;
}

/** From 0 to 1 on the way from one value to the other. */
export const between = ([from, to]: readonly [number, number], value: number) =>
	Math.min(1, Math.max(0, (value - from) / (to - from)));
