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

/** The focus, and all that it lies in, the innermost first. */
let path: Element[] = [];

window.addEventListener("focusin", ({ target }) => {
	path = [];
	for (let at = target as Element | null; at; at = at.parentElement)
		path.push(at);
});

/**
 * Whoever goes by keys would begin anew at the top each time that what they have pressed goes:
 * they stay in what is left around it.
 */
function stayNear(): void {
	const [last] = path;
	const { activeElement, body } = document;
	if (!last || (last.isConnected && !last.closest("[inert]"))) return;
	if (activeElement && activeElement !== body) return;
	const around = path.find(
		(at) => at.isConnected && at !== body && !at.closest("[inert]"),
	);
	const place = around?.closest("[tabindex]");
	if (place instanceof HTMLElement) place.focus({ preventScroll: true });
}

let isWatching = false;

// Fingers have no use for it.
window.addEventListener("keydown", ({ key }) => {
	if (isWatching || !/^(Tab|Enter| )$/.test(key)) return;
	isWatching = true;
	// What has closed gives the focus back by itself first.
	let isDue = false;
	new MutationObserver(() => {
		if (isDue) return;
		isDue = true;
		setTimeout(() => {
			isDue = false;
			stayNear();
		}, 50);
	}).observe(document.body, {
		subtree: true,
		childList: true,
		attributeFilter: ["inert"],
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
