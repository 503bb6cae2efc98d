/** Nobody reads more new numbers than one in this time. */
export const readingMs = 80;

/** Runs something at most once in a while; what comes too early is made up for. */
export function paceOf(
	pauseMs: number,
	act: () => void,
): { run: () => void; stop: () => void } {
	let waiting: ReturnType<typeof setTimeout> | undefined;
	let ranAt = Number.NEGATIVE_INFINITY;
	const runNow = () => {
		waiting = undefined;
		ranAt = performance.now();
		act();
	};
	return {
		run() {
			if (waiting !== undefined) return;
			const rest = ranAt + pauseMs - performance.now();
			if (rest <= 0) runNow();
			else waiting = setTimeout(runNow, rest);
		},
		/** What still waits is dropped. */
		stop() {
			clearTimeout(waiting);
			waiting = undefined;
		},
	};
}
