/*
 * Draws the layers of `layers` from the bottom up, then the ones still animating out, then toasts,
 * the notice, the busy cover and the text for screen readers. It also lets Escape close the
 * topmost dialog or sheet.
 */
import { useEffect } from "react";
import { useNotifier } from "../useNotifier.ts";
import { BusyOverlay } from "./BusyOverlay.tsx";
import { LayerView } from "./LayerView.tsx";
import { layers } from "./layerStack.ts";
import { OverlayPanelView } from "./OverlayPanelView.tsx";
import { SaidText } from "./SaidText.tsx";
import { ToastHost } from "./ToastHost.tsx";

/** Shows everything that is open. The app has one of these. */
export function LayerHost() {
	useNotifier(layers);
	useEffect(() => {
		const closeOnEscape = (event: KeyboardEvent) => {
			const top = layers.open.at(-1);
			// While an input method composes text, Escape belongs to it.
			if (event.key !== "Escape" || event.isComposing) return;
			if (event.defaultPrevented || !top) return;
			if (top.options.kind === "screen" || top.options.dismissible === false)
				return;
			event.preventDefault();
			layers.back();
		};
		window.addEventListener("keydown", closeOnEscape);
		return () => window.removeEventListener("keydown", closeOnEscape);
	}, []);

	const open = layers.first ? [layers.first, ...layers.open] : layers.open;
	const framed = open.filter((layer) => layer.options.kind !== "panel");
	// With home, a screen and a dialog open this is 1: home is covered, and the dialog at 2 is the
	// one within reach. Leaving layers come after these, so they are neither.
	const topScreen = framed.findLastIndex(
		(layer) => layer.options.kind === "screen",
	);
	return (
		<>
			{[...framed, ...layers.leaving].map((layer, at) => (
				<LayerView
					key={layer.id}
					layer={layer}
					covered={at < topScreen}
					reachable={at === framed.length - 1}
				/>
			))}
			<ToastHost />
			{/* A notice is read once it comes into what is there already. */}
			<div role="status">
				<OverlayPanelView />
			</div>
			<BusyOverlay />
			<SaidText />
		</>
	);
}
