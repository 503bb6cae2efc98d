import { type RefObject, useLayoutEffect, useRef } from "react";

/**
 * Leads the focus from a group's button into the group, and from its way back to that button
 * again: the bar puts others in their place. Call what comes back with each button that is pressed.
 */
export function useFocusInBar(
	bar: RefObject<HTMLElement | null>,
	isInGroup: boolean,
): (pressed: Element | null) => void {
	const hadFocus = useRef(false);
	const group = useRef<string | null>(null);
	useLayoutEffect(() => {
		const isLost = document.activeElement === document.body;
		if (!hadFocus.current || !isLost) return;
		const buttons = [...(bar.current?.querySelectorAll("button") ?? [])];
		const former = buttons.find(
			({ textContent }) => !isInGroup && textContent === group.current,
		);
		(former ?? buttons[0])?.focus({ preventScroll: true });
	}, [bar, isInGroup]);
	return (pressed) => {
		hadFocus.current = pressed !== null && pressed === document.activeElement;
		if (!isInGroup) group.current = pressed?.textContent ?? null;
	};
}
