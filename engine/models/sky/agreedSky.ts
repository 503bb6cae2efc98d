import { boxBlur } from "../../mask/boxBlur.ts";
import { partsOf } from "../../mask/parts/partsOf.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";

/** So far around a place, in its own pixels, the outline holds the same thing. */
const besidePixels = 6;
/** Less than that is not seen of a sky. */
const leastSeenShare = 0.15;
/** Below the largest part of a sky, and as far from it as this share of the height, is none. */
const mostBelowShare = 0.04;
/** Every part of a sky has a place that is so likely one. */
const sureSkyShare = 0.75;

/** The sky as two models see it: one knows the outline, the other one that it is a sky. */
export const agreedSky = (part: RoughMask, likely: RoughMask): RoughMask =>
	withoutFlecks(agreed(part, likely), likely);

/** Who is to say that it is a sky sees no details: at a cable, what counts is the sky beside it. */
function agreed(part: RoughMask, likely: RoughMask): RoughMask {
	const { width, height, shares } = part;
	const odds = (share: number) => Math.log((share + 0.005) / (1.005 - share));
	const around = (values: Float32Array) =>
		boxBlur(
			boxBlur(values, width, height, besidePixels),
			width,
			height,
			besidePixels,
		);
	const sky = stretch(likely.shares.map(odds), likely, part);
	const inside = around(shares);
	const signs = around(sky.map((each, at) => each * (shares[at] as number)));
	return {
		...part,
		shares: shares.map((share, at) => {
			const sign = (signs[at] as number) / ((inside[at] as number) + 1e-3);
			return 1 / (1 + Math.exp(-2 * (odds(share) + sign)));
		}),
	};
}

/** Leaves out what only looks like a sky, as water does: nowhere sure to be one, or far below. */
function withoutFlecks(sky: RoughMask, likely: RoughMask): RoughMask {
	const seen = stretch(likely.shares, likely, sky);
	const rowOf = (at = 0) => Math.floor(at / sky.width);
	const parts = partsOf(sky, leastSeenShare).map(({ places }) => ({
		places,
		top: rowOf(places.reduce((first, at) => Math.min(first, at))),
		bottom: rowOf(places.reduce((last, at) => Math.max(last, at))),
	}));
	parts.sort((a, b) => b.places.length - a.places.length);
	const lowest = (parts[0]?.bottom ?? 0) + mostBelowShare * sky.height;
	const shares = sky.shares.slice();
	for (const { places, top } of parts)
		if (
			top > lowest ||
			!places.some((at) => (seen[at] as number) > sureSkyShare)
		)
			for (const at of places) shares[at] = 0;
	return { ...sky, shares };
}
