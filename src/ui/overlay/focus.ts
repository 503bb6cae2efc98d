let pressed: Element | null = null;

window.addEventListener(
	"click",
	({ target }) => {
		pressed = (target as Element).closest("button, a, [tabindex]");
	},
	true,
);

/** What the user has just opened something with. Safari gives buttons no focus when they are pressed. */
export function openerNow(): Element | null {
	const { activeElement, body } = document;
	return activeElement && activeElement !== body ? activeElement : pressed;
}

/** Takes the focus into what has opened; the call that comes back returns it to the opener. */
export function takeFocus(
	element: HTMLElement,
	opener: Element | null,
): () => void {
	if (!element.contains(document.activeElement))
		element.focus({ preventScroll: true });
	return () => {
		const { activeElement, body } = document;
		const isLost = !activeElement || activeElement === body;
		if (!isLost && !element.contains(activeElement)) return;
		// Only after this change is drawn does what lay beneath take focus again.
		queueMicrotask(() => {
			if (opener instanceof HTMLElement && opener.isConnected)
				opener.focus({ preventScroll: true });
		});
	};
}
