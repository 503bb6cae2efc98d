import { boxBlur } from "../../mask/boxBlur.ts";
import { isIn, placeAt } from "../../mask/parts/areas.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import type { Area, Size } from "../../render/placement.ts";
import type { Piece } from "./pieceAtPlace.ts";

export interface PasserBy extends Piece {
	/** Where their head is, too, when only a coat was outlined. */
	area: Area;
}

/** What they carry reaches so far out of their area. */
const carriedPixels = 3;
/** Of who is somebody of their own, others take in no more than this. */
const mostShared = 0.5;
/** So far around what stays its hair does, too. */
const fringePixels = 2;

/** Leaves nothing of those who only pass by: neither in a subject nor in the outlines of its things. */
export function withoutPassersBy(
	subject: RoughMask,
	things: readonly Piece[],
	others: readonly PasserBy[],
	size: Size,
): { subject: RoughMask; things: readonly Piece[] } {
	const passersBy = others.filter((other) => !isPart(other, things));
	if (!passersBy.length) return { subject, things };
	const { width, height } = size;
	const left = things.map((thing) => ({
		...thing,
		shares: thing.shares.map((share, at) =>
			passersBy.some(({ shares }) => (shares[at] as number) > share)
				? 0
				: share,
		),
	}));
	const mine = new Float32Array(width * height);
	for (const { shares, verdict } of left)
		if (verdict > 0)
			for (const [at, share] of shares.entries()) if (share > 0.5) mine[at] = 1;
	const gone = new Float32Array(width * height);
	for (const { shares } of passersBy)
		for (const [at, share] of shares.entries()) if (share > 0.5) gone[at] = 1;
	const around = boxBlur(gone, width, height, carriedPixels);
	const kept = boxBlur(mine, width, height, fringePixels).map((near, at) => {
		const place = placeAt(at, size);
		const isOut = around[at] || passersBy.some(({ area }) => isIn(area, place));
		return isOut ? Math.min(1, 2 * near) : 1;
	});
	const stays = stretch(kept, size, subject);
	const shares = subject.shares.map(
		(share, at) => share * (stays[at] as number),
	);
	return { subject: { ...subject, shares }, things: left };
}

/** Legs and backs of somebody who belongs to the subject are taken for somebody, too. */
function isPart({ shares }: Piece, things: readonly Piece[]): boolean {
	const mine = things.filter(({ verdict }) => verdict > 0);
	let [size, shared] = [0, 0];
	for (const [at, share] of shares.entries()) {
		if (share < 0.5) continue;
		size++;
		if (mine.some(({ shares }) => (shares[at] as number) > 0.5)) shared++;
	}
	return shared > mostShared * size;
}
