const awayMs = 30 * 60_000;

let session = Math.round(Date.now() / 1000);
let seenSince = document.hidden ? undefined : performance.now();
let hiddenAt = performance.now();
let seenMs = 0;

document.addEventListener("visibilitychange", () => {
	const now = performance.now();
	if (document.hidden) {
		seenMs += now - (seenSince ?? now);
		seenSince = undefined;
		hiddenAt = now;
		return;
	}
	seenSince = now;
	if (now - hiddenAt > awayMs) session = Math.round(Date.now() / 1000);
});

/** When the user has turned to the app, in seconds; whoever was away for half an hour begins anew. */
export const currentSession = (): number => session;

/** For how long the user has looked at the app since this was asked last, in milliseconds. */
export function takeSeenMs(): number {
	const now = performance.now();
	const seen = seenMs + now - (seenSince ?? now);
	seenMs = 0;
	if (seenSince !== undefined) seenSince = now;
	return Math.round(seen);
}
