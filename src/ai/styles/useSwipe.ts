import type { PointerEvent } from "react";
import { dragWith } from "../../ui/dragWith.ts";

/** So much of its width a finger has to go over something. */
const farEnough = 0.12;

/** Hears a finger that sweeps sideways: 1 leads on, -1 back. */
export function useSwipe(onSwipe: (way: 1 | -1) => void) {
	return {
		onPointerDown(down: PointerEvent<HTMLElement>) {
			let gone = 0;
			const { direction } = getComputedStyle(down.currentTarget);
			dragWith(down, down.currentTarget, {
				onMove: (x) => {
					gone = direction === "rtl" ? -x : x;
				},
				onEnd: () => {
					if (Math.abs(gone) > farEnough) onSwipe(gone < 0 ? 1 : -1);
				},
			});
		},
	};
}
