import type { ValueNotifier } from "../../platform/notifier.ts";

/** The numbers of the first and behind the last. */
export type Range = readonly [from: number, to: number];

/** Pixels beyond the screen, so that a finger finds them drawn. */
const reachPixels = 900;

/**
 * Tells which children of a list are near the screen; all are as high as the first. An
 * observer of each would cost a cheap phone half of the time for a frame once there are
 * hundreds.
 */
export function followNear(
	list: Element,
	near: ValueNotifier<Range>,
): () => void {
	const look = () => {
		const height = list.firstElementChild?.getBoundingClientRect().height;
		// Nobody sees it now.
		if (!height) return;
		const { top } = list.getBoundingClientRect();
		const from = Math.floor((-reachPixels - top) / height);
		const to = Math.ceil((innerHeight + reachPixels - top) / height);
		const [knownFrom, knownTo] = near.value;
		if (from !== knownFrom || to !== knownTo) near.value = [from, to];
	};
	const resized = new ResizeObserver(look);
	resized.observe(list);
	// Whatever scrolls around it.
	const options = { capture: true, passive: true };
	addEventListener("scroll", look, options);
	return () => {
		resized.disconnect();
		removeEventListener("scroll", look, options);
	};
}
