import { useLayoutEffect, useRef } from "react";
import { activeCompositorEngine } from "../../native/compositorEngine.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { useValue } from "../../ui/useNotifier.ts";
import styles from "./PreviewCanvas.module.css";

// The engine draws on one canvas. It stands in the view that came last, and
// goes back to the one before when that view leaves.
const places: HTMLElement[] = [];

const noCanvas = new ValueNotifier<HTMLCanvasElement | undefined>(undefined);

const isCovered = (place: HTMLElement) => place.closest("[inert]") !== null;

/** The engine's picture; black until there is one. */
export function PreviewCanvas() {
	const box = useRef<HTMLDivElement>(null);
	const canvas = useValue(activeCompositorEngine()?.canvas ?? noCanvas);
	useLayoutEffect(() => {
		const place = box.current;
		if (!place || !canvas) return;
		const top = places.at(-1);
		// After a reload, a page may get its view later than the one that lies over it.
		if (top && isCovered(place) && !isCovered(top)) places.unshift(place);
		else {
			places.push(place);
			place.append(canvas);
		}
		return () => {
			places.splice(places.indexOf(place), 1);
			if (canvas.parentElement !== place) return;
			canvas.remove();
			places.at(-1)?.append(canvas);
		};
	}, [canvas]);
	return <div ref={box} className={styles.box} />;
}
