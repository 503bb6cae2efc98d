import { sourceOffsetAt } from "../../../../../engine/render/timeMap.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { speedAtClipStart } from "../../timeline/times/clipSpeed.ts";
import type { Stretch } from "./stretchCanvas.ts";

/** A square of a clip's strip and the moment of the source that it shows. */
interface ThumbnailTile {
	left: number;
	timeSec: number;
	/** Pictures up to this much later do as well. */
	withinSec: number;
}

const smallestStepSec = 0.135;

/**
 * The tiles of a clip between two places of its block. They hang on the source, so that
 * they stay where they are while an edge is trimmed, and their times lie on a grid, so
 * that other zooms and other pieces of the same video want the same pictures.
 */
export function thumbnailTiles(
	item: TimelineItem,
	pixelsPerSecond: number,
	size: number,
	{ from, to }: Stretch,
): ThumbnailTile[] {
	const speed = speedAtClipStart(item);
	const sourceLeft = (-item.trimStartSec / speed) * pixelsPerSecond;
	const tileSec = (size / pixelsPerSecond) * speed;
	const doublings = Math.floor(Math.log2(tileSec / smallestStepSec));
	const stepSec = smallestStepSec * 2 ** Math.max(0, doublings);
	const sourceAt = (left: number) =>
		item.contentOffsetSec +
		item.trimStartSec +
		sourceOffsetAt(item, Math.max(0, left / pixelsPerSecond));
	const tiles: ThumbnailTile[] = [];
	let at = Math.floor((from - sourceLeft) / size);
	for (let left = sourceLeft + at * size; left < to; at++) {
		const next = sourceLeft + (at + 1) * size;
		// What lies before a cut is not on the clip after it.
		const onGrid = Math.ceil(sourceAt(left) / stepSec - 1e-6) * stepSec;
		const isInside = onGrid < sourceAt(Math.min(next, to));
		const timeSec = isInside ? onGrid : sourceAt(left);
		tiles.push({
			left,
			timeSec: item.isImage ? 0 : timeSec,
			withinSec: isInside ? stepSec / 2 : 0,
		});
		left = next;
	}
	return tiles;
}
