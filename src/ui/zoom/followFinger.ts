import { frameOnScreen } from "../standing.ts";

interface Finger {
	/** It went down, or has moved: where it is, in fractions of the element. */
	onMove: (x: number, y: number, isDown: boolean) => void;
	/** It is up; or another one has come to zoom, or the browser has taken it. */
	onEnd?: (isUp: boolean) => void;
}

/**
 * Follows a single finger on something that lies in a zoomable view, and has
 * `data-one-finger`. Gives the function that ends it.
 */
export function followFinger(
	element: HTMLElement,
	{ onMove, onEnd }: Finger,
): () => void {
	const stop = new AbortController();
	const { signal } = stop;
	let finger: number | undefined;
	const tell = (event: PointerEvent, isDown: boolean) => {
		const { x, y } = frameOnScreen(element).placeOf(event);
		onMove(x, y, isDown);
	};
	const end = (isUp: boolean) => {
		if (finger === undefined) return;
		finger = undefined;
		onEnd?.(isUp);
	};
	element.addEventListener(
		"pointerdown",
		(event) => {
			if (!event.isPrimary || event.button !== 0) return;
			finger = event.pointerId;
			tell(event, true);
		},
		{ signal },
	);
	// The view around it takes hold of all fingers.
	const listen = (
		name: "pointerdown" | "pointermove" | "pointerup" | "pointercancel",
		hear: (event: PointerEvent, isSame: boolean) => void,
	) =>
		window.addEventListener(
			name,
			(event) => hear(event, event.pointerId === finger),
			{ signal },
		);
	listen("pointerdown", (_, isSame) => !isSame && end(false));
	listen("pointermove", (event, isSame) => isSame && tell(event, false));
	listen("pointerup", (_, isSame) => isSame && end(true));
	listen("pointercancel", (_, isSame) => isSame && end(false));
	return () => {
		stop.abort();
		end(false);
	};
}
