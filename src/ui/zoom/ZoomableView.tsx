import { type ReactNode, useEffect, useRef } from "react";
import { ValueNotifier } from "../../platform/notifier.ts";
import { classNames } from "../components/classNames.ts";
import { HeldFingers } from "./heldFingers.ts";
import { takesOneFinger } from "./takesOneFinger.ts";
import {
	atRest,
	keepInside,
	type ViewTransform,
	zoomAround,
} from "./viewTransform.ts";
import styles from "./ZoomableView.module.css";

interface ZoomableViewProps {
	children: ReactNode;
	/** Follows the picture, and moves it when somebody else sets it. */
	transform?: ValueNotifier<ViewTransform>;
	/** Goes back to its place when the fingers are up. */
	springsBack?: boolean;
	mostScale?: number;
}

/**
 * Two fingers zoom and move it, one moves it once zoomed, a double tap goes in and out.
 * Single fingers on an element with `data-one-finger` are left to it.
 */
export function ZoomableView({
	children,
	transform: given,
	springsBack = false,
	mostScale = 5,
}: ZoomableViewProps) {
	const view = useRef<HTMLDivElement>(null);
	const content = useRef<HTMLDivElement>(null);
	const own = useRef<ValueNotifier<ViewTransform>>(null);
	own.current ??= new ValueNotifier(atRest);
	const transform = given ?? own.current;

	useEffect(() => {
		const show = () => {
			const { x, y, scale } = transform.value;
			const style = content.current?.style;
			if (!style) return;
			style.transform = `translate(${x}px, ${y}px) scale(${scale})`;
			// For what lies on the picture but stays as large as a finger.
			style.setProperty("--zoom", `${scale}`);
		};
		show();
		return transform.listen(show);
	}, [transform]);

	useEffect(() => {
		const element = view.current;
		if (!element) return;
		const fingers = new HeldFingers();
		let isLeft = false;
		let lastTap = { time: Number.NEGATIVE_INFINITY, x: 0, y: 0 };

		const place = (event: MouseEvent) => {
			const box = element.getBoundingClientRect();
			return {
				x: event.clientX - box.left - box.width / 2,
				y: event.clientY - box.top - box.height / 2,
			};
		};
		const settle = (target: ViewTransform) => {
			content.current?.classList.add(styles.settling as string);
			transform.value = keepInside(
				target,
				element.clientWidth,
				element.clientHeight,
				mostScale,
			);
		};

		const down = (event: PointerEvent) => {
			element.setPointerCapture(event.pointerId);
			content.current?.classList.remove(styles.settling as string);
			if (!fingers.count) isLeft = takesOneFinger(event);
			fingers.down(event.pointerId, place(event));
		};
		const move = (event: PointerEvent) => {
			const held = fingers.move(event.pointerId, place(event));
			if (!held) return;
			const { before, now } = held;
			const from = transform.value;
			if (fingers.count < 2 && (isLeft || from.scale <= 1)) return;
			const moved = {
				...from,
				x: from.x + now.x - before.x,
				y: from.y + now.y - before.y,
			};
			const factor = before.span > 0 ? now.span / before.span : 1;
			transform.value = zoomAround(moved, now, moved.scale * factor);
		};
		const up = (event: PointerEvent) => {
			if (!fingers.up(event.pointerId)) return;
			const point = place(event);
			const isDouble =
				!isLeft &&
				event.timeStamp - lastTap.time < 300 &&
				Math.hypot(point.x - lastTap.x, point.y - lastTap.y) < 30;
			lastTap = {
				time: isDouble ? Number.NEGATIVE_INFINITY : event.timeStamp,
				...point,
			};
			if (isDouble && !springsBack)
				settle(
					transform.value.scale > 1
						? atRest
						: zoomAround(transform.value, point, 2.5),
				);
			else settle(springsBack ? atRest : transform.value);
		};
		const wheel = (event: WheelEvent) => {
			// Trackpads report a pinch as a wheel with this key.
			if (!event.ctrlKey) return;
			event.preventDefault();
			const scale = transform.value.scale * Math.exp(-event.deltaY / 100);
			settle(zoomAround(transform.value, place(event), scale));
		};

		// A panel has taken some of its room, or the phone was turned.
		const sizes = new ResizeObserver(() => {
			if (transform.value.scale > 1 && !fingers.count) settle(transform.value);
		});
		sizes.observe(element);
		element.addEventListener("pointerdown", down);
		element.addEventListener("pointermove", move);
		element.addEventListener("pointerup", up);
		element.addEventListener("pointercancel", up);
		element.addEventListener("wheel", wheel, { passive: false });
		return () => {
			sizes.disconnect();
			element.removeEventListener("pointerdown", down);
			element.removeEventListener("pointermove", move);
			element.removeEventListener("pointerup", up);
			element.removeEventListener("pointercancel", up);
			element.removeEventListener("wheel", wheel);
		};
	}, [transform, springsBack, mostScale]);

	return (
		<div ref={view} className={styles.view}>
			<div
				ref={content}
				className={classNames(styles.content, styles.settling)}
			>
				{children}
			</div>
		</div>
	);
}
