import { type RefObject, useLayoutEffect } from "react";

/** Bars of the browser that come and go are lower than that. */
const lowestKeyboard = 140;

/**
 * On iPhones the keyboard lies over the page and pushes it up, with the picture that is being
 * written on. Elsewhere the page gets smaller by itself. Whoever writes in something that lies over
 * the editor has to see that: there the browser may push the page.
 */
export function useRoomAboveKeyboard(
	editor: RefObject<HTMLElement | null>,
): void {
	useLayoutEffect(() => {
		const sight = window.visualViewport;
		if (!sight) return;
		const page = document.documentElement;
		const fit = () => {
			const covered = page.clientHeight - sight.height;
			const isOpen =
				covered > lowestKeyboard &&
				sight.scale < 1.01 &&
				editor.current?.contains(document.activeElement) === true;
			page.toggleAttribute("data-keyboard", isOpen);
			page.style.setProperty("--keyboard", isOpen ? `${covered}px` : "0px");
			if (isOpen) window.scrollTo(0, 0);
		};
		sight.addEventListener("resize", fit);
		document.addEventListener("focusin", fit);
		return () => {
			sight.removeEventListener("resize", fit);
			document.removeEventListener("focusin", fit);
			page.removeAttribute("data-keyboard");
			page.style.removeProperty("--keyboard");
		};
	}, [editor]);
}
