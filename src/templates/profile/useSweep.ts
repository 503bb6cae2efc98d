import { type PointerEvent, useRef } from "react";

const leastPixels = 50;

/**
 * Hears a finger that sweeps sideways over things that can be tapped: 1 leads on, -1 back. What
 * scrolls sideways itself keeps the finger.
 */
export function useSweep(onSweep: (way: 1 | -1) => void) {
	const down = useRef<{ x: number; y: number }>(undefined);
	return {
		onPointerDown({ pointerType, isPrimary, clientX, clientY }: PointerEvent) {
			const isFinger = pointerType === "touch" && isPrimary;
			down.current = isFinger ? { x: clientX, y: clientY } : undefined;
		},
		onPointerUp({ clientX, clientY, currentTarget }: PointerEvent) {
			if (!down.current) return;
			const x = clientX - down.current.x;
			const y = clientY - down.current.y;
			down.current = undefined;
			if (Math.abs(x) < Math.max(leastPixels, 2 * Math.abs(y))) return;
			const isMirrored = getComputedStyle(currentTarget).direction === "rtl";
			onSweep(x < 0 === isMirrored ? -1 : 1);
		},
		onPointerCancel() {
			down.current = undefined;
		},
	};
}
