/** How long services took for their last works of each kind: they tell nothing on the way. */
const lastMs = new Map<string, number>();
const firstGuessMs = 30_000;

/** Reports how much is probably done, until it is told that all is. */
export function watchTime(
	kind: string,
	onProgress: (share: number) => void,
): () => void {
	const begun = Date.now();
	const expected = lastMs.get(kind) ?? firstGuessMs;
	const timer = setInterval(() => {
		onProgress(Math.min(0.95, (Date.now() - begun) / expected));
	}, 1000);
	return () => {
		clearInterval(timer);
		lastMs.set(kind, Date.now() - begun);
	};
}
