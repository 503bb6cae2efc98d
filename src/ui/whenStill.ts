const restMilliseconds = 150;
let lastScroll = Number.NEGATIVE_INFINITY;

addEventListener(
	"scroll",
	() => {
		lastScroll = performance.now();
	},
	{ capture: true, passive: true },
);

/**
 * Does something once nothing has scrolled for a moment, so that it makes no scrolling jerk.
 * Gives what calls it off.
 */
export function whenStill(act: () => void): () => void {
	let timer = setTimeout(function look() {
		const wait = lastScroll + restMilliseconds - performance.now();
		if (wait > 0) timer = setTimeout(look, wait);
		else act();
	}, restMilliseconds);
	return () => clearTimeout(timer);
}
