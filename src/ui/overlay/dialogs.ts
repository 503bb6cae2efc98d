import type { ReactNode } from "react";
import { layers } from "./layerStack.ts";

/** What a dialog shows; a function gets the call that closes it with a result. */
type LayerContent<R> = ReactNode | ((close: (result?: R) => void) => ReactNode);

interface DialogOptions {
	/** Read out when it opens; without one the first heading serves. */
	label?: string;
	/** Whether a tap outside and Escape close it; back always does. */
	dismissible?: boolean;
	barrierColor?: string;
}

/** Opens a screen that nobody else does; resolves with its result, or nothing when the user goes back. */
export function showScreen<R = void>(
	content: LayerContent<R>,
): Promise<R | undefined> {
	return layers.show<R>({ kind: "screen", content }).closed;
}

/** Opens a dialog over everything; resolves with its result, or nothing when dismissed. */
export function showAppDialog<R = void>(
	content: LayerContent<R>,
	options: DialogOptions = {},
): Promise<R | undefined> {
	return layers.show<R>({ kind: "dialog", content, ...options }).closed;
}

/** Opens a sheet on the lower edge; resolves with its result, or nothing when dismissed. */
export function showSheet<R = void>(
	content: LayerContent<R>,
	options: DialogOptions = {},
): Promise<R | undefined> {
	return layers.show<R>({ kind: "sheet", content, ...options }).closed;
}
