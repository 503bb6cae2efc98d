import { type RefObject, useLayoutEffect } from "react";

/**
 * Moves the picture up and makes it smaller while a panel would lie over it, or would cut
 * the controls below it in two.
 */
export function useUncoveredPicture(
	panel: RefObject<HTMLElement | null>,
): void {
	useLayoutEffect(() => {
		const element = panel.current;
		const picture = document.querySelector<HTMLElement>("[data-picture]");
		if (!element || !picture) return;
		const controls = document.querySelector<HTMLElement>("[data-controls]");
		const clear = () => {
			const area = picture.getBoundingClientRect();
			const { left, right } = element.getBoundingClientRect();
			const isBeside = right <= area.left || area.right <= left;
			// Where it will be: it may still be on its way up.
			const place = element.offsetParent?.getBoundingClientRect();
			const top = (place?.top ?? 0) + element.offsetTop;
			const covered = isBeside ? 0 : Math.max(0, area.bottom - top);
			const rest = top - area.bottom;
			const height = controls?.offsetHeight ?? 0;
			const cut = !isBeside && rest > 0 && rest < height ? height - rest : 0;
			picture.style.paddingBlockEnd = `${covered || cut}px`;
			if (controls) controls.style.translate = cut ? `0 ${-cut}px` : "";
		};
		const sizes = new ResizeObserver(clear);
		sizes.observe(element);
		sizes.observe(picture);
		return () => {
			sizes.disconnect();
			picture.style.paddingBlockEnd = "";
			if (controls) controls.style.translate = "";
		};
	}, [panel]);
}
