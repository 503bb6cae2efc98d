import type { WantedThumbnail } from "../../../../native/thumbnailWorkerPlayer.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import type { Stretch } from "./stretchCanvas.ts";

/** A thumbnail and where it begins on its block. */
export type WantedTile = WantedThumbnail & { left: number };

/** What a block paints of its media: only the part that is near the view. */
export interface ItemStrip {
	/** Tells which thumbnails it shows or soon will, from left to right. */
	show(
		item: TimelineItem,
		pixelsPerSecond: number,
		seen: Stretch,
		near: Stretch,
	): readonly WantedTile[];
	/** More of its pictures may be there now. */
	refresh(): void;
	/** Gives its pixels back until it is shown again. */
	free(): void;
}
