import type { PointerEvent as ReactPointerEvent } from "react";

/** So far a finger may slip and still tap. */
const tapPixels = 4;

interface Drag {
	/** By how much the finger has moved, as parts of the frame. */
	onMove: (x: number, y: number, event: PointerEvent) => void;
	onTap?: () => void;
}

/** Follows the finger that went down until it is up. */
export function dragWith(
	down: ReactPointerEvent,
	frame: HTMLElement | null,
	{ onMove, onTap }: Drag,
): void {
	if (!frame || !down.isPrimary) return;
	down.stopPropagation();
	const { width, height } = frame.getBoundingClientRect();
	const element = down.currentTarget as HTMLElement;
	element.setPointerCapture(down.pointerId);
	const stop = new AbortController();
	const { signal } = stop;
	let hasMoved = false;
	const move = (event: PointerEvent) => {
		const x = event.clientX - down.clientX;
		const y = event.clientY - down.clientY;
		hasMoved ||= Math.hypot(x, y) > tapPixels;
		if (hasMoved) onMove(x / width, y / height, event);
	};
	element.addEventListener("pointermove", move, { signal });
	element.addEventListener("pointercancel", () => stop.abort(), { signal });
	element.addEventListener(
		"pointerup",
		() => {
			stop.abort();
			if (!hasMoved) onTap?.();
		},
		{ signal },
	);
}
