import { boxBlur } from "../../mask/boxBlur.ts";
import { shareOf, sureness } from "../../mask/parts/sureness.ts";
import type { RoughMask } from "../../mask/roughMask.ts";

/** Legs and straws are at most about twice as thin as this. */
const thinPixels = 4;
/** So much of them one of two looks has seen at least, and both of them … */
const leastSeen = { byOne: 0.2, byBoth: 0.05 };
/** … and then they are there. */
const thereShare = 0.75;

/**
 * What two looks at a picture say together. Models half overlook what is thin: it counts where
 * both of them have seen a little of it.
 */
export function joinLooks(one: RoughMask, other: RoughMask): RoughMask {
	const { width, height } = one;
	const isSeen = one.shares.map((share, at) =>
		Math.max(share, other.shares[at] as number) > leastSeen.byOne ? 1 : 0,
	);
	const core = boxBlur(isSeen, width, height, thinPixels).map((share) =>
		share > 0.999 ? 1 : 0,
	);
	const thick = boxBlur(core, width, height, thinPixels + 1);
	const shares = one.shares.map((share, at) => {
		const also = other.shares[at] as number;
		const both = shareOf((sureness(share) + sureness(also)) / 2);
		const isThin =
			isSeen[at] &&
			(thick[at] as number) < 0.001 &&
			Math.min(share, also) > leastSeen.byBoth;
		return isThin ? Math.max(thereShare, both) : both;
	});
	return { width, height, shares };
}
