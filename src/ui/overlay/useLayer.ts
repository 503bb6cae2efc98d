import {
	createContext,
	useContext,
	useEffect,
	useEffectEvent,
	useSyncExternalStore,
} from "react";
import { type Layer, layers } from "./layerStack.ts";

export const LayerContext = createContext<Layer | null>(null);

/** The screen, dialog or sheet that this component stands in; `close(result)` closes just that. */
export function useLayer<R = unknown>(): Layer<R> {
	const layer = useContext(LayerContext);
	if (!layer) throw new Error("useLayer outside of a screen, dialog or sheet");
	return layer as Layer<R>;
}

/** While `held`, going back from here calls `onBack` instead of closing what it stands in. */
export function useHeldBack(held: boolean, onBack: () => void): void {
	const layer = useContext(LayerContext);
	const wentBack = useEffectEvent(onBack);
	useEffect(() => {
		if (!held || !layer) return;
		layer.onBack = () => wentBack();
		return () => {
			layer.onBack = undefined;
		};
	}, [layer, held]);
}

/**
 * Makes an open part of a screen (a tool's panel, a selection, a search field)
 * something that back and Escape close: they call `onClose`, which answers false when it
 * stays open after all.
 */
export function useBackCloses(isOpen: boolean, onClose: () => unknown): void {
	const closed = useEffectEvent(onClose);
	useEffect(() => {
		if (!isOpen) return;
		let wanted = true;
		let panel: Layer;
		const show = () => {
			panel = layers.show({ kind: "panel" });
			void panel.closed.then(() => wanted && closed() === false && show());
		};
		show();
		return () => {
			wanted = false;
			panel.close();
		};
	}, [isOpen]);
}

/** Whether no other screen lies over the one that this component stands in. */
export function useIsUncovered(): boolean {
	const layer = useContext(LayerContext);
	return useSyncExternalStore(layers.listen, () => {
		const above = layer
			? layers.open.slice(layers.open.indexOf(layer) + 1)
			: [];
		return !above.some(({ options }) => options.kind === "screen");
	});
}
