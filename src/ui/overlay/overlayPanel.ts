import type { ReactNode } from "react";
import { ValueNotifier } from "../../platform/notifier.ts";
import { onceLookedAt } from "./onceLookedAt.ts";

interface OverlayPanel {
	content: ReactNode;
	/** What the panel tells; showing the same again changes nothing. */
	id: string;
	/** Distance from the upper edge. */
	offset: number;
	/** It is on its way out. */
	leaving: boolean;
	/** The user has pushed it away. */
	onRefuse?: () => void;
}

/** The panel at the top of the screen, one at a time. */
export const overlayPanel = new ValueNotifier<OverlayPanel | undefined>(
	undefined,
);

let next: (() => void) | undefined;
/** Calls off that it leaves by itself. */
let stay = () => {};

interface PanelOptions {
	id: string;
	/** Milliseconds until it leaves; without them it stays until it is dismissed. */
	displayTime?: number;
	offset?: number;
	onRefuse?: () => void;
}

/** Shows a short notice above every screen; one that is there already leaves first. */
export function showOverlayPanel(
	content: ReactNode,
	{ id, displayTime, offset = 0, onRefuse }: PanelOptions,
): void {
	const shown = overlayPanel.value;
	if (shown?.id === id && shown.offset === offset && !shown.leaving) return;
	const insert = () => {
		overlayPanel.value = { content, id, offset, leaving: false, onRefuse };
		if (displayTime !== undefined)
			stay = onceLookedAt(displayTime, dismissOverlayPanel);
	};
	if (shown) {
		next = insert;
		dismissOverlayPanel();
	} else insert();
}

/** Lets the panel slide out. */
export function dismissOverlayPanel(): void {
	stay();
	const shown = overlayPanel.value;
	if (shown && !shown.leaving) overlayPanel.value = { ...shown, leaving: true };
}

/** Takes the panel away at once. One that waits has its place before anybody else finds it free. */
export function removeOverlayEntry(): void {
	stay();
	const insert = next;
	next = undefined;
	if (insert) insert();
	else overlayPanel.value = undefined;
}
