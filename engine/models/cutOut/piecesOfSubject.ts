import { boxBlur } from "../../mask/boxBlur.ts";
import type { Place } from "../../mask/parts/areas.ts";
import { roomiestPlace } from "../../mask/parts/roomiestPlace.ts";
import type { Size } from "../../render/placement.ts";
import type { Answer } from "../answers/outlinesAt.ts";
import { type Piece, pieceAtPlace } from "./pieceAtPlace.ts";

/** What may lie at a place. */
export type Ask = (place: Place) => Promise<readonly Answer[]>;

/** Each answer takes time. */
const mostAsks = 8;
/** Doubt counts as far as this around it. */
const doubtPlaces = 8;
/** What is less likely the subject isn't worth asking about. */
const leastLikely = 0.3;
/** Nothing is asked again so near to where it was asked. */
const askedAround = 3;
/** What is half the subject and half not isn't one thing: there it is asked again. */
const leastVerdict = 0.3;

/** What a subject is made of: the things that are known, and what lies where there is most room and doubt beside them. */
export async function piecesOfSubject(
	seen: Float32Array,
	size: Size,
	things: readonly Piece[],
	ask: Ask,
): Promise<Piece[]> {
	const { width, height } = size;
	const doubt = boxBlur(
		seen.map((share) => 4 * share * (1 - share)),
		width,
		height,
		doubtPlaces,
	);
	const isOpen = seen.map((share) => (share > leastLikely ? 1 : 0));
	const isKnown = new Uint8Array(seen.length);
	const pieces: Piece[] = [];
	const add = (piece: Piece) => {
		pieces.push(piece);
		if (!piece.isClear || Math.abs(piece.verdict) < leastVerdict) return;
		for (const [place, share] of piece.shares.entries())
			if (share > 0.5) {
				isOpen[place] = 0;
				isKnown[place] = 1;
			}
	};
	for (const thing of things) add(thing);
	for (let asked = 0; asked < mostAsks; asked++) {
		const at = roomiestPlace(isOpen, doubt, size);
		if (at === undefined) break;
		const x = ((at % width) + 0.5) / width;
		const y = (Math.floor(at / width) + 0.5) / height;
		const piece = pieceAtPlace(at, await ask({ x, y }), seen, isKnown);
		closeAround(isOpen, size, at);
		if (piece) add(piece);
	}
	return pieces;
}

function closeAround(
	isOpen: Float32Array,
	{ width, height }: Size,
	at: number,
): void {
	const [x, y] = [at % width, Math.floor(at / width)];
	const bottom = Math.min(height - 1, y + askedAround);
	for (let row = Math.max(0, y - askedAround); row <= bottom; row++)
		isOpen.fill(
			0,
			row * width + Math.max(0, x - askedAround),
			row * width + Math.min(width, x + askedAround + 1),
		);
}
