import { type RefObject, useLayoutEffect, useRef } from "react";

/**
 * Leads the focus from a group's button into the group, and back to that button however one
 * leaves the group: the bar puts others in their place.
 */
export function useFocusInBar(
	bar: RefObject<HTMLElement | null>,
	isInGroup: boolean,
): void {
	const focused = useRef<Element>(null);
	const group = useRef<string | null>(null);
	useLayoutEffect(() => {
		const element = bar.current;
		const follow = ({ target }: FocusEvent) => {
			focused.current = target as Element;
			if (!isInGroup) group.current = focused.current.textContent;
		};
		element?.addEventListener("focusin", follow);
		return () => element?.removeEventListener("focusin", follow);
	}, [bar, isInGroup]);
	// After each change: an item's tools and their groups come and go in many ways.
	useLayoutEffect(() => {
		if (!focused.current || focused.current.isConnected) return;
		focused.current = null;
		if (document.activeElement !== document.body) return;
		const buttons = [...(bar.current?.querySelectorAll("button") ?? [])];
		const former = buttons.find(
			({ textContent }) => !isInGroup && textContent === group.current,
		);
		(former ?? buttons[0])?.focus({ preventScroll: true });
	});
}
