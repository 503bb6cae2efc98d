import { boxBlur } from "../../mask/boxBlur.ts";
import { colorOdds } from "../../mask/colorOdds.ts";
import type { Colors } from "../../mask/colors.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import { awayFromSky } from "./awayFromSky.ts";

/** A sky that goes on between leaves is no farther from the rest than that, in its own pixels. */
const besidePixels = 6;
/** So often, the gaps that were found lead to others. */
const gapTurns = 3;
/** What is so unlikely a sky (its odds, as a logarithm) is none, whatever its colour. */
const leastOdds = -5;
/** How much more than other places those beside a sky are sky as well (in the same way). */
const oddsBeside = 2;

/**
 * Between leaves and below clouds, a model misses parts of a sky. They have its colours, which
 * things below it have not.
 */
export function withSkyBetweenLeaves(
	colors: Colors,
	sky: RoughMask,
	likely: RoughMask,
): RoughMask {
	const { width, height } = sky;
	const odds = stretch(
		likely.shares.map((share) => Math.log((share + 1e-6) / (1 - share + 1e-6))),
		likely,
		sky,
	);
	const away = awayFromSky(colors, sky.shares);
	let shares = sky.shares;
	for (let turn = 0; turn < gapTurns; turn++) {
		const telling = colorOdds(colors, shares);
		const near = boxBlur(shares, width, height, besidePixels);
		shares = sky.shares.map((share, at) => {
			const own = odds[at] as number;
			if ((near[at] as number) < 0.01 || own < leastOdds) return share;
			const sum =
				(telling[at] as number) +
				oddsBeside +
				Math.min(0, own) / 2 -
				(away[at] as number);
			return Math.max(share, 1 / (1 + Math.exp(-sum)));
		});
	}
	return { ...sky, shares };
}
