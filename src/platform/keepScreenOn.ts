/** Keeps the device from going to sleep until the returned function is called. */
export function keepScreenOn(): () => void {
	let lock: WakeLockSentinel | undefined;
	let isWanted = true;
	// The lock ends whenever the app leaves the screen.
	const take = async () => {
		if (document.visibilityState !== "visible") return;
		const taken = await navigator.wakeLock?.request("screen").catch(() => null);
		if (!taken) return;
		if (isWanted) lock = taken;
		else void taken.release();
	};
	void take();
	document.addEventListener("visibilitychange", take);
	return () => {
		isWanted = false;
		document.removeEventListener("visibilitychange", take);
		void lock?.release();
	};
}
