import { useLayoutEffect } from "react";

/** Bars of the browser that come and go are lower than that. */
const lowestKeyboard = 140;

/**
 * On iPhones the keyboard lies over the page and pushes it up, with the picture that is being
 * written on. Elsewhere the page gets smaller by itself.
 */
export function useRoomAboveKeyboard(): void {
	useLayoutEffect(() => {
		const sight = window.visualViewport;
		if (!sight) return;
		const page = document.documentElement;
		const fit = () => {
			const covered = page.clientHeight - sight.height;
			const isOpen = covered > lowestKeyboard && sight.scale < 1.01;
			page.toggleAttribute("data-keyboard", isOpen);
			page.style.setProperty("--keyboard", isOpen ? `${covered}px` : "0px");
			if (isOpen) window.scrollTo(0, 0);
		};
		sight.addEventListener("resize", fit);
		return () => {
			sight.removeEventListener("resize", fit);
			page.removeAttribute("data-keyboard");
			page.style.removeProperty("--keyboard");
		};
	}, []);
}
