import { type RefObject, useLayoutEffect, useRef } from "react";

/**
 * Leads the focus from a group's button into the group, and from its way back to that button
 * again: the bar puts others in their place. Call what comes back with each button that is pressed.
 */
export function useFocusInBar(
	bar: RefObject<HTMLElement | null>,
	isInGroup: boolean,
): (pressed: Element | null) => void {
	const pressed = useRef<Element>(null);
	const group = useRef<string | null>(null);
	// After each change: an item's tools and their groups come and go in many ways.
	useLayoutEffect(() => {
		if (!pressed.current || pressed.current.isConnected) return;
		pressed.current = null;
		if (document.activeElement !== document.body) return;
		const buttons = [...(bar.current?.querySelectorAll("button") ?? [])];
		const former = buttons.find(
			({ textContent }) => !isInGroup && textContent === group.current,
		);
		(former ?? buttons[0])?.focus({ preventScroll: true });
	});
	return (button) => {
		pressed.current = button === document.activeElement ? button : null;
		if (!isInGroup) group.current = button?.textContent ?? null;
	};
}
