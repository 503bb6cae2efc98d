import {
	itemEndSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";

/** What a drag on the timeline sees: its zoom and where the playhead stands. */
export interface TimelineView {
	readonly pixelsPerSecond: number;
	readonly playheadSec: number;
}

const snapPixels = 8;

const edgesOf = (item: TimelineItem) => [item.startSec, itemEndSec(item)];

/** The time on the nearest whole pixel, halves away from zero. */
export function roundToPixel(seconds: number, pixelsPerSecond: number): number {
	const pixels = Math.round(Math.abs(seconds) * pixelsPerSecond);
	return (Math.sign(seconds) * pixels) / pixelsPerSecond;
}

/** Where an item goes that is dragged to a start, and what attracted it there. */
export function snapItemMove(
	item: TimelineItem,
	others: readonly TimelineItem[],
	startSec: number,
	{ pixelsPerSecond, playheadSec }: TimelineView,
): { startSec: number; snappedTo?: number } {
	const points = others
		.filter(({ clipId }) => clipId !== item.clipId)
		.flatMap(edgesOf);
	const target = nearest(
		[...points, 0, playheadSec].flatMap((point) => [
			point,
			point - item.durationSec,
		]),
		startSec,
		snapPixels / pixelsPerSecond,
	);
	if (target === undefined)
		return {
			startSec: roundToPixel(
				Math.max(startSec, item.minStartSec),
				pixelsPerSecond,
			),
		};
	const snapped = Math.max(target, item.minStartSec);
	return { startSec: snapped, snappedTo: snapped };
}

/**
 * Where an edge goes that is dragged to a time: to one of its own track, or to a cut of the film
 * and its end. The playhead does not attract it.
 */
export function snapTrimEdge(
	item: TimelineItem,
	others: readonly TimelineItem[],
	clips: readonly TimelineItem[],
	timeSec: number,
	{ pixelsPerSecond }: TimelineView,
): number | undefined {
	const points = others
		.filter(({ clipId }) => clipId !== item.clipId)
		.flatMap(edgesOf);
	return nearest(
		[...points, ...clips.flatMap(edgesOf), 0],
		timeSec,
		snapPixels / pixelsPerSecond,
	);
}

/** The first of the nearest points that lie closer than `within`. */
function nearest(
	points: readonly number[],
	to: number,
	within: number,
): number | undefined {
	let target: number | undefined;
	let best = within;
	for (const point of points) {
		const distance = Math.abs(point - to);
		if (distance < best) {
			best = distance;
			target = point;
		}
	}
	return target;
}
