/*
 * Follows a single finger on a sheet from touchstart to touchend, moves the sheet down with it,
 * and on release either calls `close` or lets the sheet go back. The handlers share the variables
 * of one effect run, so the state starts afresh when `sheet` or `enabled` changes. A touch counts
 * as a drag only after 8 pixels downwards.
 */
import { type RefObject, useEffect, useEffectEvent } from "react";

const closeDistance = 0.3;
const closeSpeed = 0.5;

/** Lets a finger pull a sheet down. Content that can still scroll up keeps the finger. */
export function useDragToClose(
	sheet: RefObject<HTMLElement | null>,
	enabled: boolean,
	close: () => void,
): void {
	const pulledDown = useEffectEvent(() => close());
	useEffect(() => {
		const element = sheet.current;
		if (!element || !enabled) return;
		let start: Touch | undefined;
		let dragging = false;
		let pulled = 0;
		let speed = 0;
		let time = 0;

		const begin = (event: TouchEvent) => {
			start = event.touches.length === 1 ? event.touches[0] : undefined;
			dragging = false;
			pulled = speed = 0;
			if (start && ownsTheFinger(event.target as Element, element))
				start = undefined;
		};
		const move = (event: TouchEvent) => {
			const touch = event.touches[0];
			if (!start || !touch) return;
			const down = touch.clientY - start.clientY;
			const across = Math.abs(touch.clientX - start.clientX);
			if (!dragging && (down < 0 || across > down)) {
				// Sideways or upward movement beyond 8 pixels gives up this touch for good; less
				// leaves it undecided.
				if (Math.max(across, -down) > 8) start = undefined;
				return;
			}
			if (!dragging && down < 8) return;
			if (event.cancelable) event.preventDefault();
			dragging = true;
			const next = Math.max(0, down);
			speed = (next - pulled) / Math.max(1, event.timeStamp - time);
			pulled = next;
			time = event.timeStamp;
			element.style.transition = "none";
			element.style.translate = `0 ${pulled}px`;
		};
		const end = () => {
			if (!dragging) return;
			dragging = false;
			element.style.transition = "";
			// A sheet 600 pixels high closes beyond 180 pixels, or at 12 pixels in 16 ms (0.75 per
			// ms).
			if (pulled > element.offsetHeight * closeDistance || speed > closeSpeed)
				pulledDown();
			else element.style.translate = "";
		};

		element.addEventListener("touchstart", begin, { passive: true });
		// Must not be passive, or `preventDefault` could not stop the browser from scrolling.
		element.addEventListener("touchmove", move, { passive: false });
		element.addEventListener("touchend", end);
		element.addEventListener("touchcancel", end);
		return () => {
			element.removeEventListener("touchstart", begin);
			element.removeEventListener("touchmove", move);
			element.removeEventListener("touchend", end);
			element.removeEventListener("touchcancel", end);
		};
	}, [sheet, enabled]);
}

function ownsTheFinger(target: Element, sheet: Element): boolean {
	if (target.closest("input, textarea, canvas, [data-keeps-drag]")) return true;
	// The sheet's own scroll position counts too: it is checked before the climb ends there.
	for (let at: Element | null = target; at; at = at.parentElement) {
		if (at.scrollTop > 0) return true;
		if (at === sheet) return false;
	}
	return false;
}
