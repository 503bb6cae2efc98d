import type { KeyframeEasing } from "../../../../../engine/keyframes/easings.ts";
import { valueAt } from "../../../../../engine/keyframes/evaluateKeyframes.ts";
import type {
	KeyframePoint,
	TimelineItem,
} from "../../../../project/timelineItem.ts";
import {
	clipPropertyValue,
	isKeyframeableProperty,
} from "./keyframeProperties.ts";

/** Keyframes this close, in seconds, are one: about a frame. */
export const keyframeTolerance = 0.034;

type Points = readonly KeyframePoint[];

const isNear = (a: number, b: number, tolerance: number) =>
	Math.abs(a - b) <= tolerance;

/** The window around the playhead in which a finger counts as on a keyframe. */
export function keyframeWindow(pixelsPerSecond: number): number {
	return Math.max(10 / pixelsPerSecond, keyframeTolerance);
}

export function nearestKeyframe(
	item: TimelineItem,
	timeSec: number,
	tolerance = keyframeTolerance,
): number | undefined {
	let nearest: number | undefined;
	for (const time of item.keyframeTimes)
		if (
			isNear(time, timeSec, tolerance) &&
			(nearest === undefined ||
				Math.abs(time - timeSec) < Math.abs(nearest - timeSec))
		)
			nearest = time;
	return nearest;
}

/** Where a property has its value of a keyframe, however wide the finger was that found it. */
function indexAt(points: Points, time: number): number {
	let nearest = -1;
	let least = keyframeTolerance;
	for (const [index, { t }] of points.entries()) {
		const distance = Math.abs(t - time);
		if (distance > least) continue;
		nearest = index;
		least = distance;
	}
	return nearest;
}

/** The points with one more, in time order, or in place of the one at its time. */
function upsertKeyframe(points: Points, point: KeyframePoint): KeyframePoint[] {
	const near = indexAt(points, point.t);
	if (near >= 0) return points.with(near, point);
	const later = points.findIndex(({ t }) => point.t < t);
	return points.toSpliced(later < 0 ? points.length : later, 0, point);
}

function pointOf(t: number, v: number, easing?: string): KeyframePoint {
	return easing && easing !== "linear" ? { t, v, e: easing } : { t, v };
}

function withTime(times: readonly number[], time: number): readonly number[] {
	return times.includes(time) ? times : [...times, time].sort((a, b) => a - b);
}

/** Sets a property at a time; near an existing keyframe it lands exactly on that one. */
export function addKeyframeAt(
	item: TimelineItem,
	property: string,
	timeSec: number,
	value: number,
	easing?: KeyframeEasing | string,
): TimelineItem {
	if (!isKeyframeableProperty(property)) return item;
	if (!Number.isFinite(timeSec) || !Number.isFinite(value)) return item;
	const time = nearestKeyframe(item, timeSec) ?? timeSec;
	const points = item.keyframes[property] ?? [];
	const kept = points[indexAt(points, time)]?.e;
	const point = pointOf(time, value, easing ?? kept);
	return {
		...item,
		keyframeTimes: withTime(item.keyframeTimes, time),
		keyframes: {
			...item.keyframes,
			[property]: upsertKeyframe(points, point),
		},
	};
}

/** Puts a keyframe of every given property at a time, holding what is shown there. */
export function addKeyframeOfAll(
	item: TimelineItem,
	properties: readonly string[],
	timeSec: number,
): TimelineItem {
	const isInside = timeSec >= 0 && timeSec < item.durationSec;
	if (!isInside || !properties.length) return item;
	const time = nearestKeyframe(item, timeSec) ?? timeSec;
	const marked = {
		...item,
		keyframeTimes: withTime(item.keyframeTimes, time),
	};
	return properties.reduce((changed, property) => {
		const shown =
			valueAt(item.keyframes[property], time) ??
			clipPropertyValue(item, property);
		return addKeyframeAt(changed, property, time, shown ?? 0);
	}, marked);
}

/** Removes the keyframe time nearest to a time, and what its properties hold there. */
export function deleteKeyframeNear(
	item: TimelineItem,
	timeSec: number,
	tolerance = keyframeTolerance,
): TimelineItem {
	const time = nearestKeyframe(item, timeSec, tolerance);
	if (time === undefined) return item;
	return rebuilt(
		item,
		item.keyframeTimes.filter((t) => t !== time),
		(points) => {
			const near = indexAt(points, time);
			return near < 0 ? points : points.toSpliced(near, 1);
		},
	);
}

/**
 * Sets a property on the keyframe near a time. A first keyframe of the property puts
 * its old value on all other keyframes, so that the new one holds here only.
 */
export function setKeyframedValue(
	item: TimelineItem,
	property: string,
	timeSec: number,
	value: number,
	tolerance = keyframeTolerance,
): TimelineItem {
	const time = nearestKeyframe(item, timeSec, tolerance);
	if (time === undefined) return item;
	const isFirst = !item.keyframes[property]?.length;
	const changed = addKeyframeAt(item, property, time, value);
	if (!isFirst) return changed;
	const before = clipPropertyValue(item, property) ?? 0;
	return item.keyframeTimes
		.filter((other) => other !== time)
		.reduce(
			(seeded, other) => addKeyframeAt(seeded, property, other, before),
			changed,
		);
}

/** Gives all that a keyframe holds another easing. */
export function setKeyframeEasing(
	item: TimelineItem,
	timeSec: number,
	easing: KeyframeEasing,
): TimelineItem {
	return rebuilt(item, item.keyframeTimes, (points) => {
		const near = indexAt(points, timeSec);
		const point = points[near];
		return point
			? points.with(near, pointOf(point.t, point.v, easing))
			: points;
	});
}

/** Keyframes that held the item's old value take its new one; the others stay. */
export function followKeyframesOnValueChange(
	item: TimelineItem,
	property: string,
	oldValue: number,
	newValue: number,
): TimelineItem {
	const points = item.keyframes[property];
	if (!points?.length || Math.abs(newValue - oldValue) < 1e-6) return item;
	const followed = points.map((point) =>
		Math.abs(point.v - oldValue) <= 1e-6 ? { ...point, v: newValue } : point,
	);
	return { ...item, keyframes: { ...item.keyframes, [property]: followed } };
}

/**
 * Moves every keyframe to the time that `map` gives for it, in seconds from the item's
 * start. Keyframes without a time, or outside the item, are dropped.
 */
export function remapKeyframes(
	item: TimelineItem,
	map: (timeSec: number) => number | undefined,
): TimelineItem {
	if (!item.keyframeTimes.length && !Object.keys(item.keyframes).length)
		return item;
	const moved = (time: number) => {
		const to = map(time);
		const inside =
			to !== undefined &&
			to >= -keyframeTolerance &&
			to <= item.durationSec + keyframeTolerance;
		return inside ? [to] : [];
	};
	const stays = (time: number) => moved(time)[0] === time;
	if (
		item.keyframeTimes.every(stays) &&
		Object.values(item.keyframes).every((points) =>
			points.every(({ t }) => stays(t)),
		)
	)
		return item;
	// However close they come at a higher speed, a lower one parts them again.
	const times = new Set(item.keyframeTimes.flatMap(moved));
	return rebuilt(
		item,
		[...times].sort((a, b) => a - b),
		(points) =>
			points.flatMap((point) => moved(point.t).map((t) => ({ ...point, t }))),
	);
}

/** Keeps keyframes on their content when the item's start moved over it. */
export function shiftItemKeyframes(
	item: TimelineItem,
	deltaSec: number,
): TimelineItem {
	return remapKeyframes(item, (time) => time + deltaSec);
}

/** The keyframes of both pieces of an item that is cut, meeting at the value shown there. */
export function cutKeyframes(
	item: TimelineItem,
	cutSec: number,
): [first: Keyframed, second: Keyframed] {
	const none: TimelineItem = { ...item, keyframeTimes: [], keyframes: {} };
	const before = (time: number) => time < cutSec - keyframeTolerance;
	const after = (time: number) => time > cutSec + keyframeTolerance;
	const piece = (
		keeps: (time: number) => boolean,
		fromSec: number,
		edgeSec: number,
	) => {
		const times = item.keyframeTimes.filter(keeps).map((t) => t - fromSec);
		let cut: TimelineItem = { ...none, keyframeTimes: times };
		for (const [property, points] of Object.entries(item.keyframes)) {
			for (const { t, v, e } of points)
				if (keeps(t)) cut = addKeyframeAt(cut, property, t - fromSec, v, e);
			const value = valueAt(points, cutSec);
			if (value !== undefined)
				cut = addKeyframeAt(cut, property, edgeSec, value);
		}
		const { keyframeTimes, keyframes } = cut;
		return { keyframeTimes, keyframes };
	};
	return [piece(before, 0, cutSec), piece(after, cutSec, 0)];
}

type Keyframed = Pick<TimelineItem, "keyframeTimes" | "keyframes">;

/** The item with new times and changed tracks; tracks left empty disappear. */
function rebuilt(
	item: TimelineItem,
	keyframeTimes: readonly number[],
	change: (points: Points) => Points,
): TimelineItem {
	const keyframes = Object.fromEntries(
		Object.entries(item.keyframes).flatMap(([property, points]) => {
			const changed = change(points);
			return changed.length ? [[property, changed]] : [];
		}),
	);
	return { ...item, keyframeTimes, keyframes };
}
