/*
 * Puts the canvas of the session's preview into a zoomable view, and tells the session how many
 * pixels that place can show whenever it is resized or a zoom has come to rest. A single finger
 * held still swaps the photo for its earlier state until it is lifted. Canvas, zoom and the
 * element over the photo are shared through the session, so this component keeps no React state of
 * its own.
 */
import { type CSSProperties, useEffect, useLayoutEffect, useRef } from "react";
import { appStrings } from "../../../l10n/appStrings.ts";
import { useValue } from "../../../ui/useNotifier.ts";
import { takesOneFinger } from "../../../ui/zoom/takesOneFinger.ts";
import { ZoomableView } from "../../../ui/zoom/ZoomableView.tsx";
import { usePhotoSession } from "../usePhotoSession.ts";
import styles from "./PhotoPicture.module.css";

/** So long a finger rests before the photo shows how it was. */
const holdMs = 300;
const stillPixels = 8;
/** So long the view rests before more of the photo's pixels are read. */
const restMs = 250;

/** The photo, as large as the screen allows. Two fingers zoom; a finger that rests shows it as it was. */
export function PhotoPicture() {
	const session = usePhotoSession();
	const { width, height } = useValue(session.size);
	const canvas = useValue(session.preview.canvas);
	const place = useRef<HTMLDivElement>(null);
	useLayoutEffect(() => {
		if (!canvas) return;
		// React doesn't manage the canvas: it goes in front of the child that React renders, and
		// is taken out by hand when another one replaces it.
		place.current?.prepend(canvas);
		return () => canvas.remove();
	}, [canvas]);
	useEffect(() => {
		const element = place.current;
		if (!element) return;
		const tellSize = () => {
			// A place 400 wide on a screen with a pixel ratio of 3, zoomed to 2, asks for 400 × 3
			// × 2 = 2400 pixels across.
			const pixels = devicePixelRatio * session.view.value.scale;
			const { clientWidth, clientHeight } = element;
			void session.showAt(clientWidth * pixels, clientHeight * pixels);
		};
		// It also reports once when it begins to observe, which gives the session its first size.
		const resized = new ResizeObserver(tellSize);
		resized.observe(element);
		// Not while fingers still zoom.
		let rest: ReturnType<typeof setTimeout> | undefined;
		const stopZoom = session.view.listen(() => {
			clearTimeout(rest);
			rest = setTimeout(tellSize, restMs);
		});
		const stop = compareWhileHeld(element, async (isHeld) => {
			if (isHeld) element.dataset.before = "";
			await session.showBefore(isHeld);
			if (!isHeld) delete element.dataset.before;
		});
		return () => {
			resized.disconnect();
			stopZoom();
			// A timer left running would still tell a size after the place is gone.
			clearTimeout(rest);
			stop();
		};
	}, [session]);
	return (
		<ZoomableView transform={session.view} mostScale={8}>
			<div className={styles.surface}>
				<section
					ref={place}
					className={styles.photo}
					style={{ "--ratio": width / height } as CSSProperties}
					aria-label={appStrings.photo}
					data-canvas
				>
					<div
						ref={(element) => {
							session.toolbox.picture.value = element;
						}}
						className={styles.tool}
					/>
				</section>
			</div>
		</ZoomableView>
	);
}

/**
 * Calls `show(true)` once the primary finger has rested for `holdMs`, and `show(false)` at its end
 * only if that happened. Returns what removes the listeners and ends a running hold.
 */
function compareWhileHeld(
	element: HTMLElement,
	show: (isHeld: boolean) => void,
): () => void {
	let timer: ReturnType<typeof setTimeout> | undefined;
	let isShown = false;
	let from = { x: 0, y: 0 };
	const end = () => {
		clearTimeout(timer);
		if (isShown) show(false);
		isShown = false;
	};
	const stop = new AbortController();
	const { signal } = stop;
	const listen = <Name extends keyof HTMLElementEventMap>(
		name: Name,
		listener: (event: HTMLElementEventMap[Name]) => void,
	) => element.addEventListener(name, listener, { signal });
	listen("pointerdown", (event) => {
		const { clientX, clientY, isPrimary } = event;
		// A second finger isn't primary: it ends the hold of the first and starts none of its own.
		end();
		if (!isPrimary || takesOneFinger(event)) return;
		from = { x: clientX, y: clientY };
		timer = setTimeout(() => {
			isShown = true;
			show(true);
		}, holdMs);
	});
	listen("pointermove", ({ clientX, clientY }) => {
		const way = Math.hypot(clientX - from.x, clientY - from.y);
		// A move by 6 and 6 is about 8.5 away and calls the hold off; once the earlier photo
		// shows, moving no longer matters.
		if (!isShown && way > stillPixels) clearTimeout(timer);
	});
	listen("contextmenu", (event) => event.preventDefault());
	// The view around it has taken hold of the finger.
	window.addEventListener("pointerup", end, { signal });
	window.addEventListener("pointercancel", end, { signal });
	return () => {
		stop.abort();
		// The finger may still be down when the view goes, and the session would otherwise stay at
		// the earlier photo.
		end();
	};
}
