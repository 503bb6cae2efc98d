import { type RefObject, useLayoutEffect } from "react";

/**
 * Makes room for a panel: the picture becomes smaller while it would lie beneath it, the
 * controls stay in sight, and the timeline is seen whole above the panel or not at all.
 * What is hidden is out of reach for keyboards, too.
 */
export function useUncoveredPicture(
	panel: RefObject<HTMLElement | null>,
): void {
	useLayoutEffect(() => {
		const element = panel.current;
		const picture = document.querySelector<HTMLElement>("[data-picture]");
		if (!element || !picture) return;
		const controls = document.querySelector<HTMLElement>("[data-controls]");
		const timeline = document.querySelector<HTMLElement>("[data-timeline]");
		const place = (
			up: number,
			down = 0,
			hidden: (HTMLElement | null)[] = [],
		) => {
			for (const part of [controls, timeline])
				part?.toggleAttribute("inert", hidden.includes(part));
			picture.style.paddingBlockEnd = up ? `${up}px` : "";
			if (controls) controls.style.translate = `0 ${down - up}px`;
			if (!timeline) return;
			timeline.style.translate = `0 ${-up}px`;
			timeline.style.opacity = down ? "0" : "";
		};
		const clear = () => {
			const area = picture.getBoundingClientRect();
			const { left, right } = element.getBoundingClientRect();
			if (right <= area.left || area.right <= left) return place(0);
			// Where it will be: it may still be on its way up.
			const parent = element.offsetParent?.getBoundingClientRect();
			const rest = (parent?.top ?? 0) + element.offsetTop - area.bottom;
			if (rest <= 0) return place(-rest, 0, [controls, timeline]);
			const bar = controls?.offsetHeight ?? 0;
			const tracks = timeline?.offsetHeight ?? 0;
			const seen = rest - bar;
			if (seen < 0) place(-seen, 0, [timeline]);
			else if (seen < tracks / 2) place(0, seen, [timeline]);
			else place(Math.max(0, tracks - seen));
		};
		const sizes = new ResizeObserver(clear);
		for (const part of [element, picture, timeline])
			if (part) sizes.observe(part, { box: "border-box" });
		return () => {
			sizes.disconnect();
			place(0);
			if (controls) controls.style.translate = "";
			if (timeline) timeline.style.translate = "";
		};
	}, [panel]);
}
