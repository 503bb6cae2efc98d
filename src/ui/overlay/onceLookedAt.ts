/**
 * Does something once the user could look for so many milliseconds; those begin anew when they
 * are back from elsewhere. Gives what calls it off.
 */
export function onceLookedAt(ms: number, act: () => void): () => void {
	let timer: ReturnType<typeof setTimeout> | undefined;
	const callOff = () => {
		clearTimeout(timer);
		document.removeEventListener("visibilitychange", count);
	};
	const count = () => {
		clearTimeout(timer);
		if (document.hidden) return;
		timer = setTimeout(() => {
			callOff();
			act();
		}, ms);
	};
	document.addEventListener("visibilitychange", count);
	count();
	return callOff;
}
