import { sourceOffsetAt } from "../../../engine/render/timeMap.ts";
import type { TimelineItem } from "../../project/timelineItem.ts";
import { speedAtClipStart } from "../timeline/clipSpeed.ts";
import type { Stretch } from "./stretchCanvas.ts";

/** A square of a clip's strip and the moment of the source that it shows. */
export interface ThumbnailTile {
	left: number;
	timeSec: number;
	/** Pictures this much earlier or later do as well. */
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
	const first = Math.floor((from - sourceLeft) / size);
	const tiles: ThumbnailTile[] = [];
	for (let at = first; sourceLeft + at * size < to; at++) {
		const left = sourceLeft + at * size;
		const playedSec = Math.max(0, left / pixelsPerSecond);
		const sourceSec =
			item.contentOffsetSec +
			item.trimStartSec +
			sourceOffsetAt(item, playedSec);
		tiles.push({
			left,
			timeSec: item.isImage ? 0 : Math.round(sourceSec / stepSec) * stepSec,
			withinSec: stepSec / 2,
		});
	}
	return tiles;
}
