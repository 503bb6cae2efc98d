import type { Colors } from "../../mask/colors.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { awayFromSky } from "./awayFromSky.ts";

/** What is likelier or less likely a sky than that is beyond doubt. */
export const doubtful = { least: 0.15, most: 0.85 };

/**
 * Between cables and where clouds thin out, a model can't tell whether a sky goes on: it does where
 * it has the colour of the sky beside it.
 */
export function withoutDoubt(colors: Colors, sky: RoughMask): RoughMask {
	const away = awayFromSky(colors, sky.shares);
	const isSame = (share: number, at: number) =>
		share > doubtful.least && share < doubtful.most && (away[at] as number) < 1;
	return {
		...sky,
		shares: sky.shares.map((share, at) =>
			isSame(share, at) ? doubtful.most : share,
		),
	};
}
