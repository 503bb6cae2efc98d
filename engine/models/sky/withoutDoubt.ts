import type { Colors } from "../../mask/colors.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import { awayFromSky } from "./awayFromSky.ts";

/** What is likelier or less likely a sky than that is beyond doubt. */
export const doubtful = { least: 0.15, most: 0.85 };

/** Where a place is less likely a sky than this, and hardly looks like one, there is none. */
const surelyNone = 0.1;

/**
 * Between cables and where clouds thin out, a model can't tell whether a sky goes on: it does where
 * it has the colour of the sky beside it. Neither can it on water, where there is none.
 */
export function withoutDoubt(
	colors: Colors,
	sky: RoughMask,
	likely: RoughMask,
): RoughMask {
	const away = awayFromSky(colors, sky.shares);
	const seen = stretch(likely.shares, likely, sky);
	return {
		...sky,
		shares: sky.shares.map((share, at) => {
			if (share <= doubtful.least || share >= doubtful.most) return share;
			if (share < 0.5 && (seen[at] as number) < surelyNone) return 0;
			return (away[at] as number) < 1 ? 1 : share;
		}),
	};
}
