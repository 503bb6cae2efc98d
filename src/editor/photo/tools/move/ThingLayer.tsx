/*
 * Lays a cut-out thing over its photo and lets fingers drag, size and turn it. The placement
 * notifier is what everything meets in: pointer moves write it, and a listener turns it into a CSS
 * transform without rendering again, so a change from elsewhere moves the thing as well.
 */
import { useEffect, useLayoutEffect, useRef } from "react";
import type { Placement } from "../../../../../engine/photo/retouch/move.ts";
import type { ValueNotifier } from "../../../../platform/notifier.ts";
import { HeldFingers } from "../../../../ui/zoom/heldFingers.ts";
import styles from "./ThingLayer.module.css";

/** A thing that was taken out of the photo. */
export interface Thing {
	/** With its shadow, as large as the photo, and see-through all around. */
	picture: ImageBitmap;
	middle: { x: number; y: number };
}

interface ThingLayerProps {
	thing: Thing;
	placement: ValueNotifier<Placement>;
	/** The fingers are up. */
	onMoved: () => void;
}

export const sizes = { smallest: 0.5, largest: 2 };

/** The thing over its photo: one finger moves it, two also size and turn it. */
export function ThingLayer({ thing, placement, onMoved }: ThingLayerProps) {
	const layer = useRef<HTMLDivElement>(null);
	const canvas = useRef<HTMLCanvasElement>(null);
	// The pointer listeners are bound once for each placement notifier; through this ref they
	// still call the newest onMoved.
	const latest = useRef(onMoved);
	latest.current = onMoved;

	useLayoutEffect(() => {
		const { picture, middle } = thing;
		const element = canvas.current;
		if (!element) return;
		// Setting the size of a canvas clears it, so this has to come before drawing.
		element.width = picture.width;
		element.height = picture.height;
		element.getContext("2d")?.drawImage(picture, 0, 0);
		// The thing turns and grows around its own middle, not the photo's: an x of 0.25 becomes
		// 25%.
		element.style.transformOrigin = `${middle.x * 100}% ${middle.y * 100}%`;
		const show = () => {
			const { x, y, scale, angle } = placement.value;
			// The shift stands first, so neither angle nor scale distorts it. Its percentages
			// refer to the canvas itself: an x of 0.1 is a tenth of its width.
			element.style.transform = `translate(${x * 100}%, ${y * 100}%) rotate(${angle}deg) scale(${scale})`;
		};
		show();
		return placement.listen(show);
	}, [thing, placement]);

	useEffect(() => {
		const element = layer.current;
		if (!element) return;
		const stop = new AbortController();
		const { signal } = stop;
		const fingers = new HeldFingers();
		const place = ({ clientX: x, clientY: y }: PointerEvent) => ({ x, y });
		const down = (event: PointerEvent) => {
			if (fingers.count > 1) return;
			event.stopPropagation();
			element.setPointerCapture(event.pointerId);
			fingers.down(event.pointerId, place(event));
		};
		const move = (event: PointerEvent) => {
			const held = fingers.move(event.pointerId, place(event));
			if (!held) return;
			const { before, now } = held;
			// Measured on the layer, since the canvas carries the transform and its box would
			// change with the thing's size and angle.
			const { width, height } = element.getBoundingClientRect();
			const { x, y, scale, angle } = placement.value;
			// Without a span to divide by, the scale stays. From 100 to 150 pixels apart, a scale
			// of 1 becomes 1.5.
			const grown = before.span ? (scale * now.span) / before.span : scale;
			// Adding 360 before the remainder keeps the angle from going negative: 5 less 10 gives
			// 355.
			placement.value = {
				x: x + (now.x - before.x) / width,
				y: y + (now.y - before.y) / height,
				scale: Math.min(sizes.largest, Math.max(sizes.smallest, grown)),
				angle: (angle + now.angle - before.angle + 360) % 360,
			};
		};
		const up = (event: PointerEvent) => {
			if (fingers.up(event.pointerId)) latest.current();
		};
		element.addEventListener("pointerdown", down, { signal });
		element.addEventListener("pointermove", move, { signal });
		element.addEventListener("pointerup", up, { signal });
		element.addEventListener("pointercancel", up, { signal });
		return () => stop.abort();
	}, [placement]);

	return (
		<div ref={layer} className={styles.layer}>
			<canvas ref={canvas} />
		</div>
	);
}
