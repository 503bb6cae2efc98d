import { useEffect, useRef } from "react";
import type { ValueNotifier } from "../../platform/notifier.ts";

const slideMs = 300;

/** Lets a slider move by itself, as if a finger did it. */
export function useSlide(
	value: ValueNotifier<number>,
	onInput: (value: number) => void,
	onChange: (value: number) => void,
) {
	const step = useRef(0);
	const stop = () => cancelAnimationFrame(step.current);
	useEffect(() => () => cancelAnimationFrame(step.current), []);
	const slideTo = (end: number) => {
		stop();
		if (matchMedia("(prefers-reduced-motion: reduce)").matches)
			return onChange(end);
		const from = value.value;
		const began = performance.now();
		const move = () => {
			const share = Math.min(1, (performance.now() - began) / slideMs);
			if (share === 1) return onChange(end);
			// Slow at both ends.
			const way = (1 - Math.cos(Math.PI * share)) / 2;
			value.value = Math.round(from + way * (end - from));
			onInput(value.value);
			step.current = requestAnimationFrame(move);
		};
		move();
	};
	return { slideTo, stop };
}
