import type { Tracks } from "./projectDocument.ts";
import {
	itemEndSec,
	type OverlayPlacement,
	type TimelineItem,
} from "./timelineItem.ts";

/** What the canvas shows of one overlay: its frame, when it is there, and its item. */
export interface OverlayBox extends OverlayPlacement {
	readonly id: string;
	readonly startSec: number;
	readonly endSec: number;
	readonly item: TimelineItem;
}

/** The boxes of an item on the canvas: one, one for each caption, or none. */
export function overlayBoxesOfItem(item: TimelineItem): OverlayBox[] {
	const { startSec, box } = item;
	const endSec = itemEndSec(item);
	if (item.captionCues?.length) {
		const inside = (offset: number) =>
			Math.min(
				endSec,
				Math.max(startSec, startSec - item.trimStartSec + offset),
			);
		return item.captionCues.map((cue) => ({
			id: cue.overlayId,
			...box,
			startSec: inside(cue.offsetStartSec),
			endSec: inside(cue.offsetEndSec),
			item,
		}));
	}
	if (!item.overlayId) return [];
	return [{ id: item.overlayId, ...box, startSec, endSec, item }];
}

/** All boxes of the project: texts and stickers first, then videos and pictures. */
export function overlayBoxes(
	tracks: Pick<Tracks, "textClips" | "videoOverlayClips">,
): OverlayBox[] {
	return [...tracks.textClips, ...tracks.videoOverlayClips].flatMap(
		overlayBoxesOfItem,
	);
}
