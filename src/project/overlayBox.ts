import { areCaptions, captionSpan, saidAtSec } from "./captions.ts";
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
	/** False for a caption whose time was trimmed away. */
	readonly visible: boolean;
	readonly item: TimelineItem;
}

/** The boxes of an item on the canvas: one, one for each caption, or none. */
function overlayBoxesOfItem(item: TimelineItem): OverlayBox[] {
	const { startSec, box } = item;
	const endSec = itemEndSec(item);
	if (areCaptions(item))
		return item.captionCues.map((caption) => {
			const span = captionSpan(item, caption);
			const saidSec = saidAtSec(item, caption.offsetStartSec);
			const [startSec, endSec] = span ?? [saidSec, saidSec];
			return {
				id: caption.overlayId,
				...box,
				startSec,
				endSec,
				visible: span !== undefined,
				item,
			};
		});
	if (!item.overlayId) return [];
	return [
		{ id: item.overlayId, ...box, startSec, endSec, visible: true, item },
	];
}

/** All boxes of the project: texts and stickers first, then videos and pictures. */
export function overlayBoxes(
	tracks: Pick<Tracks, "textClips" | "videoOverlayClips">,
): OverlayBox[] {
	return [...tracks.textClips, ...tracks.videoOverlayClips].flatMap(
		overlayBoxesOfItem,
	);
}
