import type { Tracks } from "../../../../project/projectDocument.ts";
import { itemEndSec } from "../../../../project/timelineItem.ts";

export const shortestTransitionSec = 0.1;
const longestSec = 3;

/** How long a clip may pass into the next one: neither reaches into another transition. */
export function longestTransition(
	{ videoClips }: Pick<Tracks, "videoClips">,
	clipId: string,
): number {
	const index = videoClips.findIndex((clip) => clip.clipId === clipId);
	const free = [index, index + 1].map((at) => {
		const clip = videoClips[at];
		if (!clip) return 0;
		// What the transition on its other side takes.
		const [first, second] = at === index ? [at - 1, at] : [at, at + 1];
		const [a, b] = [videoClips[first], videoClips[second]];
		const taken = a && b ? Math.max(0, itemEndSec(a) - b.startSec) : 0;
		return clip.durationSec - taken;
	});
	return Math.max(0, Math.min(longestSec, ...free));
}
