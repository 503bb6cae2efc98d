import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { ValueNotifier } from "../../platform/notifier.ts";
import { frameOnScreen } from "../../ui/standing.ts";
import { Loupe, type Spot } from "./Loupe.tsx";
import styles from "./MaskLayer.module.css";
import type { Mask, Place } from "./mask.ts";

/** What one finger does to the mask. */
export type MaskMode = "touch" | "brush" | "unbrush" | "lasso";

interface MaskLayerProps {
	mask: Mask;
	mode: MaskMode;
	/** How thick the brush is under the finger, in pixels of the screen. */
	brushWidth: () => number;
	onTap: (place: Place) => unknown;
}

/** A pinch begins with one finger: only a stroke that is older than this stays. */
const strokeMs = 250;

/** The mask over the picture. One finger paints, circles or taps; two zoom the picture. */
export function MaskLayer({ mask, mode, brushWidth, onTap }: MaskLayerProps) {
	const layer = useRef<HTMLDivElement>(null);
	const [spot] = useState(() => new ValueNotifier<Spot | undefined>(undefined));
	const latest = useRef({ brushWidth, onTap });
	latest.current = { brushWidth, onTap };
	useLayoutEffect(() => {
		layer.current?.append(mask.canvas);
		return () => mask.canvas.remove();
	}, [mask]);

	useEffect(() => {
		const stop = new AbortController();
		const { signal } = stop;
		let finger: { id: number; downAt: number } | undefined;

		const placeOf = (event: PointerEvent): Place =>
			frameOnScreen(mask.canvas).placeOf(event);
		const show = ({ clientX: x, clientY: y }: PointerEvent) => {
			const isLine = mode === "brush" || mode === "unbrush";
			spot.value = { x, y, width: isLine ? latest.current.brushWidth() : 0 };
		};
		const end = () => {
			finger = undefined;
			spot.value = undefined;
		};
		const down = (event: PointerEvent) => {
			if (!event.isPrimary || event.button !== 0) return;
			finger = { id: event.pointerId, downAt: event.timeStamp };
			if (mode !== "touch") {
				const { width } = frameOnScreen(mask.canvas);
				const line = latest.current.brushWidth() / width;
				mask.begin(mode, placeOf(event), line);
			}
			show(event);
		};
		const another = (event: PointerEvent) => {
			if (!finger || event.pointerId === finger.id) return;
			if (event.timeStamp - finger.downAt > strokeMs) mask.end();
			else mask.cancel();
			end();
		};
		const move = (event: PointerEvent) => {
			if (event.pointerId !== finger?.id) return;
			for (const step of event.getCoalescedEvents?.() ?? [event])
				mask.extend(placeOf(step));
			show(event);
		};
		const up = (event: PointerEvent) => {
			if (event.pointerId !== finger?.id) return;
			end();
			if (mode !== "touch") mask.end();
			else if (isInside(placeOf(event))) latest.current.onTap(placeOf(event));
		};
		const lost = (event: PointerEvent) => {
			if (event.pointerId !== finger?.id) return;
			end();
			mask.cancel();
		};
		layer.current?.addEventListener("pointerdown", down, { signal });
		// The view around it takes hold of all fingers.
		window.addEventListener("pointerdown", another, { signal });
		window.addEventListener("pointermove", move, { signal });
		window.addEventListener("pointerup", up, { signal });
		window.addEventListener("pointercancel", lost, { signal });
		return () => {
			stop.abort();
			mask.cancel();
			end();
		};
	}, [mask, mode, spot]);

	return (
		<>
			<div ref={layer} className={styles.layer} data-one-finger />
			<Loupe spot={spot} picture={pictureOf} />
		</>
	);
}

const pictureOf = () => document.querySelector("[data-picture]");

const isInside = ({ x, y }: Place) => x >= 0 && x < 1 && y >= 0 && y < 1;
