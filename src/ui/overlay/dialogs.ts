import type { ReactNode } from "react";
import { editorSharedState } from "./editorSharedState.ts";
import { layers } from "./layerStack.ts";

/** What a dialog shows; a function gets the call that closes it with a result. */
export type LayerContent<R> =
	ReactNode | ((close: (result?: R) => void) => ReactNode);

interface DialogOptions {
	/** Read out when it opens; without one the first heading serves. */
	label?: string;
	/** Whether a tap outside and Escape close it; back always does. */
	dismissible?: boolean;
	barrierColor?: string;
	/** Whether the editor counts as covered by a modal meanwhile. */
	markModal?: boolean;
}

/** Opens a dialog over everything; resolves with its result, or nothing when dismissed. */
export async function showAppDialog<R = void>(
	content: LayerContent<R>,
	{ markModal = true, ...options }: DialogOptions = {},
): Promise<R | undefined> {
	if (markModal) editorSharedState.modalOpened();
	const dialog = layers.show<R>({ kind: "dialog", content, ...options });
	const result = await dialog.closed;
	if (markModal) editorSharedState.modalClosed();
	return result;
}

/** Opens a sheet on the lower edge; resolves with its result, or nothing when dismissed. */
export function showSheet<R = void>(
	content: LayerContent<R>,
	options: Omit<DialogOptions, "markModal"> = {},
): Promise<R | undefined> {
	return layers.show<R>({ kind: "sheet", content, ...options }).closed;
}
