import { type PointerEvent, useRef } from "react";

interface Swipe {
	onBegin: () => void;
	/** How far the finger is from where it went down, in pixels. */
	onMove: (x: number) => void;
	onEnd: (pixelsPerSecond: number) => void;
}

/** So far a finger may slip and still tap. */
const slipPixels = 6;
/** What it did before that says nothing of how fast it leaves. */
const memoryMs = 100;

/** Follows a finger to the sides; taps reach what lies below it. */
export function useSwipe({ onBegin, onMove, onEnd }: Swipe) {
	const path = useRef<{ x: number; at: number }[]>([]);
	const isSwiping = useRef(false);
	const end = ({ timeStamp }: PointerEvent) => {
		const recent = path.current.filter(({ at }) => timeStamp - at < memoryMs);
		path.current = [];
		if (!isSwiping.current) return;
		isSwiping.current = false;
		const [first, last] = [recent[0], recent.at(-1)];
		const seconds = first && last ? (last.at - first.at) / 1000 : 0;
		onEnd(first && last && seconds ? (last.x - first.x) / seconds : 0);
	};
	return {
		onPointerDown({ isPrimary, clientX, timeStamp }: PointerEvent) {
			if (isPrimary) path.current = [{ x: clientX, at: timeStamp }];
		},
		onPointerMove(event: PointerEvent) {
			const start = path.current[0];
			if (!start || !event.isPrimary || !event.buttons) return;
			const x = event.clientX - start.x;
			if (!isSwiping.current) {
				if (Math.abs(x) < slipPixels) return;
				isSwiping.current = true;
				event.currentTarget.setPointerCapture(event.pointerId);
				onBegin();
			}
			path.current.push({ x: event.clientX, at: event.timeStamp });
			onMove(x);
		},
		onPointerUp: end,
		onPointerCancel: end,
	};
}
