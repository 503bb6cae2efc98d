/** A page that nobody sees draws no frames. */
const longestWaitMs = 100;

/**
 * Runs something once the page's next frame is drawn, which it would only hold up. Returns
 * what calls it off.
 */
export function afterFrame(act: () => void): () => void {
	const frame = requestAnimationFrame(() => {
		clearTimeout(timer);
		timer = setTimeout(act);
	});
	const stop = () => {
		clearTimeout(timer);
		cancelAnimationFrame(frame);
	};
	let timer = setTimeout(() => {
		stop();
		act();
	}, longestWaitMs);
	return stop;
}
