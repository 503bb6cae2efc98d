import type { PointerEvent as ReactPointerEvent } from "react";
import { frameOnScreen } from "./standing.ts";

interface Drag {
	/** By how much the finger has moved, as parts of the frame's own sides. */
	onMove: (x: number, y: number, event: PointerEvent) => void;
	onTap?: () => void;
	/** The finger is up, or the browser has taken it. */
	onEnd?: () => void;
	/** So far it may slip and still tap. */
	slipPixels?: number;
}

/** Follows the finger that went down until it is up. */
export function dragWith(
	down: ReactPointerEvent,
	frame: HTMLElement | null,
	{ onMove, onTap, onEnd, slipPixels = 4 }: Drag,
): void {
	if (!frame || !down.isPrimary) return;
	down.stopPropagation();
	const { wayOf } = frameOnScreen(frame);
	const element = down.currentTarget as HTMLElement;
	element.setPointerCapture(down.pointerId);
	const stop = new AbortController();
	const { signal } = stop;
	let hasMoved = false;
	const move = (event: PointerEvent) => {
		const x = event.clientX - down.clientX;
		const y = event.clientY - down.clientY;
		hasMoved ||= Math.hypot(x, y) > slipPixels;
		if (!hasMoved) return;
		const way = wayOf(x, y);
		onMove(way.x, way.y, event);
	};
	element.addEventListener("pointermove", move, { signal });
	const end = ({ type }: PointerEvent) => {
		stop.abort();
		if (!hasMoved && type === "pointerup") onTap?.();
		onEnd?.();
	};
	element.addEventListener("pointerup", end, { signal });
	element.addEventListener("pointercancel", end, { signal });
}
