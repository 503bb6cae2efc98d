import { type RefObject, useLayoutEffect } from "react";

/** How much of its height a film keeps at least beside its timeline. */
const leastOfPicture = 0.55;

/**
 * Makes room for a panel: the timeline and the controls stay whole above it as long as the
 * film is still drawn large enough, else they go as a whole, the timeline first. What is
 * hidden is out of reach for keyboards, too.
 */
export function useUncoveredPicture(
	panel: RefObject<HTMLElement | null>,
	hidesTimeline = false,
): void {
	useLayoutEffect(() => {
		const element = panel.current;
		const picture = document.querySelector<HTMLElement>("[data-picture]");
		if (!element || !picture) return;
		const controls = document.querySelector<HTMLElement>("[data-controls]");
		const timeline = document.querySelector<HTMLElement>("[data-timeline]");
		const canvas = picture.querySelector<HTMLElement>("[data-canvas]");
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
			const { left, right } = element.getBoundingClientRect();
			const sides = picture.getBoundingClientRect();
			const isBelow = left < sides.right && sides.left < right;
			timeline?.toggleAttribute("data-beside-panel", isBelow);
			if (!isBelow) return place(0);
			const area = picture.getBoundingClientRect();
			// Where it will be: it may still be on its way up.
			const parent = element.offsetParent?.getBoundingClientRect();
			const rest = (parent?.top ?? 0) + element.offsetTop - area.bottom;
			const ratio = canvas?.offsetHeight
				? canvas.offsetWidth / canvas.offsetHeight
				: 0;
			const drawn = (height: number) => Math.min(height, area.width / ratio);
			const leavesRoom = (parts: number) =>
				drawn(area.height + rest - parts) >=
				leastOfPicture * drawn(area.height);
			const bar = controls?.offsetHeight ?? 0;
			const both = bar + (timeline?.offsetHeight ?? 0);
			if (!hidesTimeline && leavesRoom(both)) place(Math.max(0, both - rest));
			else if (rest > 0 || (!hidesTimeline && leavesRoom(bar)))
				place(Math.max(0, bar - rest), Math.max(0, rest - bar), [timeline]);
			else place(-rest, 0, [controls, timeline]);
		};
		const sizes = new ResizeObserver(clear);
		for (const part of [element, picture, canvas, timeline])
			if (part) sizes.observe(part, { box: "border-box" });
		return () => {
			sizes.disconnect();
			place(0);
			if (controls) controls.style.translate = "";
			if (!timeline) return;
			timeline.style.translate = "";
			timeline.removeAttribute("data-beside-panel");
		};
	}, [panel, hidesTimeline]);
}
