import { type PointerEvent, useRef } from "react";
import { HeldFingers } from "../../ui/zoom/heldFingers.ts";
import type { PictureMotion } from "./movedCrop.ts";

/** A finger may slip so far and still tap. */
const slipPixels = 6;

interface MotionListeners {
	/** By all that the fingers have moved it since the first of them went down. */
	onMove: (by: PictureMotion) => void;
	onEnd: (by: PictureMotion) => void;
	onTap?: () => void;
}

/** For the frame of a picture that fingers move and enlarge within it. */
export function usePictureMotion({ onMove, onEnd, onTap }: MotionListeners) {
	const fingers = useRef(new HeldFingers());
	const motion = useRef<PictureMotion>(undefined);
	const place = ({ clientX, clientY }: PointerEvent) => ({
		x: clientX,
		y: clientY,
	});
	const move = (event: PointerEvent) => {
		const held = fingers.current.move(event.pointerId, place(event));
		if (!held) return;
		const { before, now } = held;
		const { x = 0, y = 0, scale = 1 } = motion.current ?? {};
		const { width, height } = event.currentTarget.getBoundingClientRect();
		motion.current = {
			x: x + (now.x - before.x) / width,
			y: y + (now.y - before.y) / height,
			scale: before.span && now.span ? (scale * now.span) / before.span : scale,
		};
		if (isFar(motion.current, width)) onMove(motion.current);
	};
	const end = (event: PointerEvent) => {
		if (!fingers.current.up(event.pointerId)) return;
		const by = motion.current;
		motion.current = undefined;
		const { width } = event.currentTarget.getBoundingClientRect();
		if (by && isFar(by, width)) onEnd(by);
		else if (event.type === "pointerup") onTap?.();
	};
	return {
		onPointerDown: (event: PointerEvent) => {
			event.currentTarget.setPointerCapture(event.pointerId);
			fingers.current.down(event.pointerId, place(event));
		},
		onPointerMove: move,
		onPointerUp: end,
		onPointerCancel: end,
	};
}

const isFar = ({ x, y, scale }: PictureMotion, width: number) =>
	Math.hypot(x, y) * width > slipPixels || Math.abs(scale - 1) > 0.02;
