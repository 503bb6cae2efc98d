/** Has the browser ask before the page goes, and with it what isn't stored, until what it gives is called. */
export function askBeforeUnload(): () => void {
	const ask = (event: BeforeUnloadEvent) => event.preventDefault();
	window.addEventListener("beforeunload", ask);
	return () => window.removeEventListener("beforeunload", ask);
}
