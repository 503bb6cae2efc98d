import type { KeyboardEvent } from "react";
import type {
	OverlayPlacement,
	TimelineItem,
} from "../../../project/timelineItem.ts";
import { scaledBy, smallestSize } from "./overlaySnapping.ts";
import type { PreviewStage } from "./previewStage.ts";

/** A part of the picture's width or height. */
const step = 0.01;
const growth = 1.05;

type Change = (placement: OverlayPlacement) => OverlayPlacement;

const along =
	(x: number, y: number): Change =>
	(it) => ({ ...it, posX: it.posX + x * step, posY: it.posY + y * step });

const moves: Partial<Record<string, Change>> = {
	ArrowLeft: along(-1, 0),
	ArrowRight: along(1, 0),
	ArrowUp: along(0, -1),
	ArrowDown: along(0, 1),
};

const sizes: Partial<Record<string, Change>> = {
	"+": (it) => scaledBy(it, growth),
	"-": (it) => {
		const isSmall = Math.min(it.sizeW, it.sizeH) / growth < smallestSize;
		return isSmall ? it : scaledBy(it, 1 / growth);
	},
};

/** What screen readers call the keys that `placeByKey` hears. */
export const placingKeys =
	"Shift+ArrowLeft Shift+ArrowRight Shift+ArrowUp Shift+ArrowDown + -";

/** Arrow keys with Shift move what lies over the film, plus and minus size it. */
export function placeByKey(
	stage: PreviewStage,
	item: TimelineItem,
	event: KeyboardEvent,
): void {
	const { key, shiftKey, ctrlKey, metaKey } = event;
	const change = (shiftKey && moves[key]) || sizes[key];
	// The browser's own zoom.
	if (!change || ctrlKey || metaKey) return;
	event.preventDefault();
	place(stage, item, change);
}

/** Arrow keys turn it by a degree. */
export function turnByKey(
	stage: PreviewStage,
	item: TimelineItem,
	event: KeyboardEvent,
): void {
	const way = {
		ArrowLeft: -1,
		ArrowDown: -1,
		ArrowRight: 1,
		ArrowUp: 1,
	}[event.key];
	if (!way) return;
	event.preventDefault();
	place(stage, item, (it) => ({
		...it,
		rotation: it.rotation + (way * Math.PI) / 180,
	}));
}

export function degreesOf(stage: PreviewStage, item: TimelineItem): number {
	const { rotation } = stage.placementOf(stage.itemNow(item));
	return Math.round((rotation * 180) / Math.PI) % 360;
}

function place(stage: PreviewStage, item: TimelineItem, change: Change): void {
	const placement = change(stage.placementOf(stage.itemNow(item)));
	stage.setPlacement(item, placement);
	stage.keepTouch();
}
