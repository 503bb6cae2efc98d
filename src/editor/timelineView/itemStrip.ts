import type { WantedThumbnail } from "../../native/thumbnailWorkerPlayer.ts";
import type { TimelineItem } from "../../project/timelineItem.ts";
import type { Stretch } from "./stretchCanvas.ts";

/** What a block paints of its media: only the part that is near the view. */
export interface ItemStrip {
	/** Tells which thumbnails it lacks or could have better, from left to right. */
	show(
		item: TimelineItem,
		pixelsPerSecond: number,
		seen: Stretch,
		near: Stretch,
	): readonly (WantedThumbnail & { left: number })[];
	rest(): void;
}
