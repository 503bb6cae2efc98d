let pressed: Element | null = null;

window.addEventListener(
	"click",
	({ target }) => {
		pressed = (target as Element).closest("button, a, [tabindex]");
	},
	true,
);

// Browsers are content when a corner of what has the focus is in sight.
window.addEventListener("keyup", ({ key }) => {
	if (key === "Tab")
		document.activeElement?.scrollIntoView({
			block: "nearest",
			inline: "nearest",
		});
});

/** What the user has just opened something with. Safari gives buttons no focus when they are pressed. */
export function openerNow(): Element | null {
	const { activeElement, body } = document;
	return activeElement && activeElement !== body ? activeElement : pressed;
}

/** By what has opened. */
const openers = new WeakMap<Element, Element | null>();

/**
 * Takes the focus into what has opened; the call that comes back returns it to the opener, or,
 * where that is gone, to whatever is there `instead`, or to what had opened the place around it.
 */
export function takeFocus(
	element: HTMLElement,
	opener: Element | null,
	instead?: () => Element | null | undefined,
): () => void {
	openers.set(element, opener);
	if (!element.contains(document.activeElement))
		element.focus({ preventScroll: true });
	return () => {
		const { activeElement, body } = document;
		const isLost = !activeElement || activeElement === body;
		if (!isLost && !element.contains(activeElement)) return;
		// Only after this change is drawn does what lay beneath take focus again.
		queueMicrotask(() => {
			if (canFocus(opener) || canFocus(instead?.())) return;
			let next = opener;
			do next = openerAround(next);
			while (next && !canFocus(next));
			if (!next && opener?.matches(":disabled")) focusOnceEnabled(opener);
		});
	};
}

/** A button may rest until all that it has begun is over. */
function focusOnceEnabled(button: Element): void {
	const waiting = new MutationObserver(() => {
		waiting.disconnect();
		// What has just closed may still have it.
		const { activeElement, body } = document;
		if (activeElement === body || activeElement?.closest("[inert]"))
			canFocus(button);
	});
	waiting.observe(button, { attributeFilter: ["disabled"] });
}

function canFocus(element: Element | null | undefined): boolean {
	if (!(element instanceof HTMLElement)) return false;
	element.focus({ preventScroll: true });
	return element === document.activeElement;
}

/** What had opened the sheet or screen that something stood in. */
function openerAround(element: Element | null): Element | null {
	for (let around = element; around; around = around.parentElement) {
		const opener = openers.get(around);
		if (opener) return opener;
	}
	return null;
}
