import { boxBlur } from "../../mask/boxBlur.ts";
import { type Colors, readColors } from "../../mask/colors.ts";
import { partsOf } from "../../mask/parts/partsOf.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import { sizeWithin } from "../../render/placement.ts";
import { findForeground, lookCloser } from "../answers/findForeground.ts";
import type { Models } from "../models.ts";
import { movedAlong, movementTo } from "./movement.ts";

/** Of so many pictures one is looked at. */
const picturesPerLook = 4;
/** Movement is followed at this size. */
const longestSide = 96;
/** So much a look counts beside all before it. */
const newLookShare = 0.35;
/** What all looks together say less or more than that of, they are sure of. */
const [surelyNot, surely] = [0.4, 0.6];
/** Narrower parts are edges, which each look tells best by itself: in the model's pixels, to each side. */
const narrowPixels = 3;

interface Look {
	colors: Colors;
	/** What this and all looks before it have seen. */
	steady: RoughMask;
	seen: RoughMask;
}

/**
 * What stands out in the pictures of a film. To see that takes longer than all the rest, so it is
 * carried along to the pictures in between as what they show has moved. A part that only a single
 * look sees, or overlooks, would blink.
 */
export class FilmForeground {
	#pictures = 0;
	#looks = 0;
	#last?: Look;

	async next(picture: ImageBitmap, models: Models): Promise<RoughMask> {
		const colors = readColors(picture, sizeWithin(picture, longestSide));
		const last = this.#last;
		const ways = last && movementTo(colors, last.colors);
		const known = ways && movedAlong(ways, last.seen);
		if (this.#pictures++ % picturesPerLook && known) return known;
		const now = await this.#look(picture, known, models);
		const before = ways && movedAlong(ways, last.steady);
		const steady = before ? joined(before, now) : now;
		const seen = withoutBlinks(now, steady);
		this.#last = { colors, steady, seen };
		return seen;
	}

	/** Legs that are too thin from afar are seen from up close: every other look goes there. */
	async #look(
		picture: ImageBitmap,
		known: RoughMask | undefined,
		models: Models,
	): Promise<RoughMask> {
		if (!known || this.#looks++ % 2) return findForeground(picture, models);
		const closer = await lookCloser(picture, known, known, models);
		// All that follows takes longer for larger masks.
		return { ...known, shares: stretch(closer.shares, closer, known) };
	}
}

const joined = (before: RoughMask, now: RoughMask): RoughMask => ({
	...now,
	shares: before.shares.map(
		(share, at) => share + newLookShare * ((now.shares[at] as number) - share),
	),
});

function withoutBlinks(now: RoughMask, steady: RoughMask): RoughMask {
	const of = ({ shares }: RoughMask, at: number) => shares[at] as number;
	const missing = broadParts(now, (at) =>
		Number(of(now, at) < 0.5 && of(steady, at) > surely),
	);
	const wrong = broadParts(now, (at) =>
		Number(of(now, at) > 0.5 && of(steady, at) < surelyNot),
	);
	return {
		...now,
		shares: now.shares.map((share, at) =>
			missing[at] || wrong[at] ? of(steady, at) : share,
		),
	};
}

/** 1 for all places of parts that are more than edges. */
function broadParts(
	{ width, height, shares }: RoughMask,
	isThere: (at: number) => number,
): Uint8Array {
	const there = shares.map((_, at) => isThere(at));
	const cores = boxBlur(there, width, height, narrowPixels);
	const broad = new Uint8Array(shares.length);
	for (const { places } of partsOf({ width, height, shares: there }))
		if (places.some((at) => (cores[at] as number) > 0.99))
			for (const at of places) broad[at] = 1;
	return broad;
}
