const lock = "waiting for sign-in";
let waitingHere = 0;

/** Lets all tabs know that something goes on here as soon as somebody has signed in, until `end`. */
export function noteWaiting(end: Promise<unknown>): void {
	waitingHere++;
	void end.finally(() => waitingHere--);
	// The browser gives it back when the tab is gone, however it ends.
	void navigator.locks.request(lock, { mode: "shared" }, () => end);
}

/** Where something waits for the user to sign in: in this tab, or in another one. */
export async function whereItWaits(): Promise<
	"here" | "elsewhere" | undefined
> {
	if (waitingHere > 0) return "here";
	const { held = [] } = await navigator.locks.query();
	return held.some(({ name }) => name === lock) ? "elsewhere" : undefined;
}
