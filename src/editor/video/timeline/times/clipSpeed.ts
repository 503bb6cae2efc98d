import {
	playedSecondsOf,
	sourceOffsetAt,
	usableSpeed,
} from "../../../../../engine/render/timeMap.ts";
import type {
	SpeedSegment,
	TimelineItem,
} from "../../../../project/timelineItem.ts";

/** How fast and how long an item plays. */
type Ramp = Pick<TimelineItem, "speedFactor" | "speedSegments" | "durationSec">;

/** The speed at an item's first moment. */
export function speedAtClipStart(item: TimelineItem): number {
	return usableSpeed(item.speedSegments[0]?.speed ?? item.speedFactor);
}

/** The latest end that the item's source allows; past a speed curve its last speed holds. */
export function sourceLimitedEnd(item: TimelineItem): number {
	const remaining = item.contentDurationSec - item.trimStartSec;
	const played = playedSecondsOf(item, remaining);
	const last = item.speedSegments.at(-1);
	const pastCurve = last ? Math.max(0, remaining - last.sourceEndSec) : 0;
	return item.startSec + played + pastCurve / usableSpeed(last?.speed);
}

/** Source seconds that the item shows. */
export function usedSourceSeconds(item: Ramp): number {
	return (
		usedSpeedSegments(item).at(-1)?.sourceEndSec ??
		sourceOffsetAt(item, item.durationSec)
	);
}

/** The item's speed curve, at least as long as the item: the last speed goes on. */
export function reachingSpeedSegments(item: Ramp): readonly SpeedSegment[] {
	const last = item.speedSegments.at(-1);
	if (!last) return item.speedSegments;
	const missing = item.durationSec - playedSecondsOf(item, last.sourceEndSec);
	if (missing <= 0) return item.speedSegments;
	const sourceEndSec = last.sourceEndSec + missing * usableSpeed(last.speed);
	return item.speedSegments.with(-1, { ...last, sourceEndSec });
}

/** The item's speed curve, cut or stretched so that it plays exactly as long as the item. */
export function usedSpeedSegments(item: Ramp): readonly SpeedSegment[] {
	if (!item.speedSegments.length) return item.speedSegments;
	const speedSegments = reachingSpeedSegments(item);
	const playing = { ...item, speedSegments };
	return sliceSpeedSegments(
		speedSegments,
		0,
		sourceOffsetAt(playing, item.durationSec),
	);
}

/** The part of a speed curve between two source times, measured from the first one. */
export function sliceSpeedSegments(
	segments: readonly SpeedSegment[],
	fromSec: number,
	toSec: number,
): SpeedSegment[] {
	const last = segments.at(-1)?.sourceEndSec ?? 0;
	const from = Math.min(Math.max(fromSec, 0), last);
	const to = Math.min(toSec, last);
	const slice: SpeedSegment[] = [];
	let start = 0;
	for (const { sourceEndSec, speed } of segments) {
		const end = Math.min(to, sourceEndSec);
		if (end > Math.max(from, start))
			slice.push({ sourceEndSec: end - from, speed });
		start = sourceEndSec;
	}
	return slice;
}

/**
 * The curve after the item's trim start moved by some source seconds, so that each speed
 * stays on its content. Content that comes into view plays at the first speed.
 */
export function shiftSpeedSegments(
	segments: readonly SpeedSegment[],
	deltaSec: number,
): readonly SpeedSegment[] {
	if (!segments.length || deltaSec === 0) return segments;
	const end = segments.at(-1)?.sourceEndSec ?? 0;
	if (deltaSec > 0) return sliceSpeedSegments(segments, deltaSec, end);
	return segments.map((segment) => ({
		...segment,
		sourceEndSec: segment.sourceEndSec - deltaSec,
	}));
}

/** Another speed in place of one that plays now. */
type SpeedChange = (speed: number) => number;

/** Changes the speed between two source times; equal neighbours become one segment. */
export function splitSpeedSegments(
	segments: readonly SpeedSegment[],
	fromSec: number,
	toSec: number,
	change: SpeedChange,
): SpeedSegment[] {
	const pieces: SpeedSegment[] = [];
	const add = (sourceEndSec: number, speed: number) => {
		const last = pieces.at(-1);
		if (last && Math.abs(last.speed - speed) < 1e-4) pieces.pop();
		pieces.push({ sourceEndSec, speed });
	};
	if (!segments.length) {
		if (fromSec > 0.001) add(fromSec, 1);
		add(toSec, change(1));
		return pieces;
	}
	let start = 0;
	for (const { sourceEndSec: end, speed } of segments) {
		const from = Math.max(start, fromSec);
		const to = Math.min(end, toSec);
		if (from < to) {
			if (from > start) add(from, speed);
			add(to, change(speed));
			if (to < end) add(end, speed);
		} else add(end, speed);
		start = end;
	}
	return pieces;
}

/** Changes the speed of a part of the item, given by fractions of its length. */
export function applySpeedRamp(
	item: TimelineItem,
	change: SpeedChange,
	endFraction = 1,
	startFraction = 0,
): Ramp {
	const curve = speedCurve(item);
	const played = playedSecondsOf(curve, usedSourceSeconds(item));
	const sourceAt = (fraction: number) =>
		sourceOffsetAt(curve, played * Math.min(Math.max(fraction, 0), 1));
	return changeSourceSpeed(item, change, [
		sourceAt(startFraction),
		sourceAt(endFraction),
	]);
}

/** Changes the speed between two source times, counted from the item's first moment. */
export function changeSourceSpeed(
	item: TimelineItem,
	change: SpeedChange,
	[fromSec, toSec]: readonly [fromSec: number, toSec: number],
): Ramp {
	const before = speedCurve(item).speedSegments;
	const speedSegments = splitSpeedSegments(
		before,
		onEdge(before, fromSec),
		onEdge(before, toSec),
		change,
	);
	const ramped = { speedFactor: 1, speedSegments };
	const length = usedSourceSeconds(item);
	return { ...ramped, durationSec: playedSecondsOf(ramped, length) };
}

/** What all of the item between two source times plays at; none while that changes. */
export function evenSpeedOf(
	item: TimelineItem,
	[fromSec, toSec]: readonly [fromSec: number, toSec: number],
): number | undefined {
	const { speedSegments } = speedCurve(item);
	const [first, ...others] = sliceSpeedSegments(
		speedSegments,
		onEdge(speedSegments, fromSec),
		onEdge(speedSegments, toSec),
	);
	return others.length ? undefined : first?.speed;
}

/** A time next to where the speed changes is meant to be there: no slivers remain. */
function onEdge(segments: readonly SpeedSegment[], timeSec: number): number {
	const edges = [0, ...segments.map(({ sourceEndSec }) => sourceEndSec)];
	return edges.find((edge) => Math.abs(edge - timeSec) < 0.005) ?? timeSec;
}

function speedCurve(item: TimelineItem) {
	const used = usedSpeedSegments(item);
	const speedSegments = used.length
		? used
		: [
				{
					sourceEndSec: usedSourceSeconds(item),
					speed: usableSpeed(item.speedFactor),
				},
			];
	return { speedFactor: 1, speedSegments };
}
