import type { Colors } from "../../mask/colors.ts";
import { partsOf } from "../../mask/parts/partsOf.ts";
import type { RoughMask } from "../../mask/roughMask.ts";

/** Brighter than that are only the sun, its glow, and clouds that it shines on. */
const leastLight = 0.88;
/** They are no larger than this share of a photo: a sky that is all white has no such spots. */
const largestSpotShare = 0.08;
/** So much of such a spot lies in the sky, at least; the rest then does, too. */
const leastShareInSky = 0.4;

/** A sun or a cloud that the sky's outline cuts through belongs to the sky as a whole. */
export function withBrightSpots(
	{ red, green, blue }: Colors,
	sky: RoughMask,
): RoughMask {
	const light = red.map(
		(each, at) =>
			0.3 * each + 0.6 * (green[at] as number) + 0.1 * (blue[at] as number),
	);
	const shares = sky.shares.slice();
	for (const { places } of partsOf({ ...sky, shares: light }, leastLight)) {
		if (places.length > largestSpotShare * shares.length) continue;
		const inside = places.filter((at) => (sky.shares[at] as number) > 0.5);
		if (inside.length > leastShareInSky * places.length)
			for (const at of places) shares[at] = 1;
	}
	return { ...sky, shares };
}
