import { boxBlur } from "../mask/boxBlur.ts";
import type { RoughMask } from "../mask/refineMask.ts";
import { shareOf, sureness } from "./withPeople.ts";

/** Legs and straws are at most about twice as thin as this. */
const thinness = 4;
/** So much of them one of two looks has seen at least, and both of them … */
const leastSeen = { byOne: 0.2, byBoth: 0.05 };
/** … and then they are there. */
const surely = 0.75;

/**
 * What two looks at a picture say together. Models half overlook what is thin: it counts where
 * both of them have seen a little of it.
 */
export function joinLooks(one: RoughMask, other: RoughMask): RoughMask {
	const { width, height } = one;
	const isSeen = one.shares.map((share, at) =>
		Math.max(share, other.shares[at] as number) > leastSeen.byOne ? 1 : 0,
	);
	const core = boxBlur(isSeen, width, height, thinness).map((share) =>
		share > 0.999 ? 1 : 0,
	);
	const thick = boxBlur(core, width, height, thinness + 1);
	const shares = one.shares.map((share, at) => {
		const also = other.shares[at] as number;
		const both = shareOf((sureness(share) + sureness(also)) / 2);
		const isThin =
			isSeen[at] &&
			(thick[at] as number) < 0.001 &&
			Math.min(share, also) > leastSeen.byBoth;
		return isThin ? Math.max(surely, both) : both;
	});
	return { width, height, shares };
}
