/*
 * Shows the notice held by `overlayPanel` and lets a finger push it upwards. A push that is far or
 * fast enough dismisses it; otherwise it springs back. Dismissal sets `leaving`, and the entry is
 * removed once the way out has ended.
 */
import { useEffect, useRef } from "react";
import { useValue } from "../useNotifier.ts";
import styles from "./OverlayPanelView.module.css";
import {
	dismissOverlayPanel,
	overlayPanel,
	removeOverlayEntry,
} from "./overlayPanel.ts";

const closeDistance = 50;
/** Pixels per millisecond. */
const closeSpeed = 0.5;

/** The notice at the top: slides in, can be pushed up and away. */
export function OverlayPanelView() {
	const panel = useValue(overlayPanel);
	const element = useRef<HTMLDivElement>(null);
	const drag = useRef({ from: 0, at: 0, time: 0, speed: 0 });
	const leaving = panel?.leaving ?? false;

	useEffect(() => {
		if (!leaving) return;
		const out = element.current?.getAnimations().map((way) => way.finished);
		// A cancelled animation rejects its promise, so settling is what counts; without
		// animations the entry goes at once.
		void Promise.allSettled(out ?? []).then(removeOverlayEntry);
	}, [leaving]);

	if (!panel) return null;
	return (
		<div
			key={panel.id}
			ref={element}
			className={styles.panel}
			style={{ "--offset": `${panel.offset}px` } as React.CSSProperties}
			data-leaving={leaving || undefined}
			onPointerDown={(event) => {
				const { clientY: from, timeStamp: time } = event;
				drag.current = { from, at: 0, time, speed: 0 };
			}}
			onPointerMove={(event) => {
				if (!event.buttons) return;
				const { from, at, time } = drag.current;
				const next = Math.min(0, event.clientY - from);
				// Speed of the latest move only, negative when upwards. Two events with the same
				// time stamp would otherwise divide by zero.
				const speed = (next - at) / Math.max(1, event.timeStamp - time);
				drag.current = { from, at: next, time: event.timeStamp, speed };
				// Capturing only after a few pixels leaves plain taps to the content.
				if (next < -4) event.currentTarget.setPointerCapture(event.pointerId);
				event.currentTarget.style.translate = `0 ${next}px`;
			}}
			onPointerUp={(event) => {
				const { at, speed } = drag.current;
				// Either is enough: 30 pixels up with a last move of 12 in 16 milliseconds gives
				// -0.75 and dismisses.
				if (at < -closeDistance || speed < -closeSpeed) {
					panel.onRefuse?.();
					dismissOverlayPanel();
				} else event.currentTarget.style.translate = "";
			}}
		>
			{typeof panel.content === "string" ? (
				<p className={styles.text}>{panel.content}</p>
			) : (
				panel.content
			)}
		</div>
	);
}
