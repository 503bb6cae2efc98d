/** The numbers of the first and behind the last. */
export type Range = readonly [from: number, to: number];

/** Pixels beyond the screen, so that a finger finds them drawn. */
const reachPixels = 900;

/**
 * Tells which of the blocks that fill a space, all as high as each other, are near the screen;
 * `data-blocks` says how many there are.
 */
export function followNear(
	space: HTMLElement,
	tell: (near: Range) => void,
): () => void {
	let known: Range = [0, 0];
	const look = () => {
		const blocks = Number(space.dataset.blocks);
		const { top, height } = space.getBoundingClientRect();
		// Nobody sees it now.
		if (!height) return;
		const numberAt = (y: number) =>
			Math.min(Math.max(0, ((y - top) * blocks) / height), blocks);
		const from = Math.floor(numberAt(-reachPixels));
		const to = Math.ceil(numberAt(innerHeight + reachPixels));
		if (from === known[0] && to === known[1]) return;
		known = [from, to];
		tell(known);
	};
	const resized = new ResizeObserver(look);
	resized.observe(space);
	// Whatever scrolls around it.
	const scrolled = ({ target }: Event) => {
		if ((target as Node).contains(space)) look();
	};
	const options = { capture: true, passive: true };
	addEventListener("scroll", scrolled, options);
	return () => {
		resized.disconnect();
		removeEventListener("scroll", scrolled, options);
	};
}
