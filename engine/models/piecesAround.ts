import { boxBlur } from "../mask/boxBlur.ts";
import type { Size } from "../render/placement.ts";
import { type Piece, pieceAt } from "./pieceAt.ts";
import { roomiest } from "./roomiest.ts";
import type { Answer } from "./wholeThing.ts";

/** In fractions of the picture. */
export interface Place {
	x: number;
	y: number;
}

/** What may lie at some places that belong together. */
export type Ask = (places: readonly Place[]) => Promise<readonly Answer[]>;

/** Each answer takes time. */
const mostAsks = 16;
/** What lies so near to the subject may be a part of it. */
const reach = 8;
const leastNear = 0.03;
/** Nothing is asked again so near to where it was asked. */
const askedAround = 3;
/** What is half the subject and half not isn't one thing: there it is asked again. */
const leastVerdict = 0.3;

/** What lies in and around a subject: first its people, then where there is most room and doubt. */
export async function piecesAround(
	seen: Float32Array,
	size: Size,
	people: readonly (readonly Place[])[],
	ask: Ask,
): Promise<Piece[]> {
	const { width, height } = size;
	const around = (shares: Float32Array) =>
		boxBlur(shares, width, height, reach);
	const doubt = around(seen.map((share) => 4 * share * (1 - share)));
	const isOpen = around(seen).map((share) => (share > leastNear ? 1 : 0));
	const isKnown = new Uint8Array(seen.length);
	const pieces: Piece[] = [];
	const look = async (at: number, places: readonly Place[]) => {
		const piece = pieceAt(at, await ask(places), seen, isKnown);
		closeAround(isOpen, size, at);
		if (!piece) return;
		pieces.push(piece);
		if (!piece.isClear || Math.abs(piece.verdict) < leastVerdict) return;
		for (const [place, share] of piece.shares.entries())
			if (share > 0.5) {
				isOpen[place] = 0;
				isKnown[place] = 1;
			}
	};
	let asked = 0;
	for (const places of people) {
		const [{ x, y }] = places as [Place];
		const at = Math.floor(y * height) * width + Math.floor(x * width);
		if (!((seen[at] as number) > 0.5) || asked === mostAsks) continue;
		await look(at, places);
		asked++;
	}
	for (; asked < mostAsks; asked++) {
		const at = roomiest(isOpen, doubt, size);
		if (at === undefined) break;
		const x = ((at % width) + 0.5) / width;
		const y = (Math.floor(at / width) + 0.5) / height;
		await look(at, [{ x, y }]);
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
