/**
 * Runs in the page: all texts in sight that aren't whole, run over others or leave the
 * screen, each with what is wrong. Names that people or their files have may end in an
 * ellipsis: they stand in `<bdi>` or below `dir="auto"`.
 */
export function findTextFaults(): string[] {
	interface Seen {
		text: string;
		element: Element;
		box: DOMRect;
	}
	const faults = new Set<string>();
	const seen: Seen[] = [];
	const tell = (fault: string, text: string, element: Element) => {
		const within = element.closest("[class]")?.className ?? element.localName;
		faults.add(`${fault}: “${text}” (${String(within).split(" ").at(-1)})`);
	};
	const scrolls = (overflow: string) => /auto|scroll/.test(overflow);

	/** What is left to see of a text; tells when that isn't all of it, and can't be scrolled to. */
	const look = (text: string, element: Element, rect: DOMRect) => {
		let { left, right, top, bottom } = rect;
		// Letters have room above and below that is empty in most of them.
		const air = rect.height * 0.22;
		let isWhole = true;
		const isName = element.closest('bdi, [dir="auto"]') !== null;
		for (let at: Element | null = element; at; at = at.parentElement) {
			const style = getComputedStyle(at);
			if (style.display === "inline" || style.display === "contents") continue;
			const box = at.getBoundingClientRect();
			// Only for who hears the screen.
			if (box.width <= 1 || style.clipPath === "inset(50%)") return;
			if (style.overflowX !== "visible" || style.overflowY !== "visible") {
				const across = left < box.left - 1.5 || right > box.right + 1.5;
				const along = top + air < box.top || bottom - air > box.bottom;
				if (across && !scrolls(style.overflowX)) isWhole = false;
				if (along && !scrolls(style.overflowY)) isWhole = false;
				left = Math.max(left, box.left);
				right = Math.min(right, box.right);
				top = Math.max(top, box.top);
				bottom = Math.min(bottom, box.bottom);
				// Scrolled out of sight.
				const isGone = right - left < 2 || bottom - top < 2;
				if ((isWhole || isName) && isGone) return;
			}
			if (style.position === "fixed") break;
		}
		if (!isWhole && !isName) tell("cut off", text, element);
		const isOut =
			left < -1.5 ||
			right > innerWidth + 1.5 ||
			top + air < 0 ||
			bottom - air > innerHeight;
		if (isOut) tell("out of the screen", text, element);
		const box = new DOMRect(left, top, right - left, bottom - top);
		seen.push({ text, element, box });
	};

	const isInSight = (element: Element) =>
		!element.closest("[inert], [aria-hidden=true], option") &&
		element.checkVisibility({
			opacityProperty: true,
			visibilityProperty: true,
			contentVisibilityAuto: true,
		});

	const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
	for (let node = texts.nextNode(); node; node = texts.nextNode()) {
		const text = node.textContent?.trim();
		const element = node.parentElement;
		if (!text || !element || !isInSight(element)) continue;
		const range = document.createRange();
		range.selectNodeContents(node);
		for (const rect of range.getClientRects())
			if (rect.width > 1) look(text, element, rect);
	}

	const pen = document.createElement("canvas").getContext("2d");
	for (const field of document.querySelectorAll("input")) {
		if (!pen || !field.placeholder || field.value || !isInSight(field))
			continue;
		const style = getComputedStyle(field);
		pen.font = `${style.fontWeight} ${style.fontSize} ${style.fontFamily}`;
		const room =
			field.clientWidth -
			Number.parseFloat(style.paddingLeft) -
			Number.parseFloat(style.paddingRight);
		if (pen.measureText(field.placeholder).width > room + 1)
			tell("cut off", field.placeholder, field);
	}

	/** Whether nothing lies over a text, at one of its ends at least. */
	const isOnTop = ({ element, box }: Seen) =>
		[0.1, 0.5, 0.9].some((share) => {
			const x = box.left + box.width * share;
			const hit = document.elementFromPoint(x, box.top + box.height / 2);
			return hit && (hit.contains(element) || element.contains(hit));
		});
	seen.sort((one, other) => one.box.top - other.box.top);
	for (const [at, one] of seen.entries())
		for (const other of seen.slice(at + 1)) {
			if (other.box.top > one.box.bottom) break;
			if (other.element === one.element) continue;
			const across =
				Math.min(one.box.right, other.box.right) -
				Math.max(one.box.left, other.box.left);
			const along = Math.min(one.box.bottom, other.box.bottom) - other.box.top;
			const lower = Math.min(one.box.height, other.box.height);
			if (across < 2 || along < lower * 0.35) continue;
			if (isOnTop(one) && isOnTop(other))
				tell(`runs over “${other.text}”`, one.text, one.element);
		}
	return [...faults];
}
