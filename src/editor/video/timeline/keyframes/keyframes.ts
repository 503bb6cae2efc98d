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

/** The points with one more, in time order; it replaces the first one near its time. */
function upsertKeyframe(
	points: Points,
	point: KeyframePoint,
	tolerance = 1e-9,
): KeyframePoint[] {
	const near = points.findIndex(({ t }) => isNear(t, point.t, tolerance));
	const later = points.findIndex(({ t }) => point.t < t);
	if (near >= 0 && (later < 0 || near <= later))
		return points.with(near, point);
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
	{
		tolerance = keyframeTolerance,
		easing,
	}: { tolerance?: number; easing?: KeyframeEasing | string } = {},
): TimelineItem {
	if (!isKeyframeableProperty(property)) return item;
	if (!Number.isFinite(timeSec) || !Number.isFinite(value)) return item;
	const time = nearestKeyframe(item, timeSec, tolerance) ?? timeSec;
	const points = item.keyframes[property] ?? [];
	const kept = points.find(({ t }) => isNear(t, time, tolerance))?.e;
	const point = pointOf(time, value, easing ?? kept);
	return {
		...item,
		keyframeTimes: withTime(item.keyframeTimes, time),
		keyframes: {
			...item.keyframes,
			[property]: upsertKeyframe(points, point, tolerance),
		},
	};
}

/** Puts a keyframe of every given property at a time, holding what is shown there. */
export function addKeyframeOfAll(
	item: TimelineItem,
	properties: readonly string[],
	timeSec: number,
): TimelineItem {
	if (timeSec < 0 || timeSec >= item.durationSec) return item;
	const time = nearestKeyframe(item, timeSec) ?? timeSec;
	const marked = {
		...item,
		keyframeTimes: withTime(item.keyframeTimes, time),
	};
	return properties.reduce((changed, property) => {
		const value = clipPropertyValue(item, property) ?? 0;
		const points = item.keyframes[property] ?? [];
		const [first, last] = [points[0], points.at(-1)];
		const between = first && last && first.t <= time && time <= last.t;
		const shown = between ? valueAt(points, time) : value;
		return addKeyframeAt(changed, property, time, shown ?? value);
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
			const near = points.findIndex(({ t }) => isNear(t, time, tolerance));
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
	const changed = addKeyframeAt(item, property, time, value, { tolerance });
	if (!isFirst) return changed;
	const before = clipPropertyValue(item, property) ?? 0;
	return item.keyframeTimes
		.filter((other) => !isNear(other, time, tolerance))
		.reduce(
			(seeded, other) => addKeyframeAt(seeded, property, other, before),
			changed,
		);
}

/** Gives all keyframes near a time another easing. */
export function setKeyframeEasing(
	item: TimelineItem,
	timeSec: number,
	easing: KeyframeEasing,
	tolerance = keyframeTolerance,
): TimelineItem {
	return rebuilt(item, item.keyframeTimes, (points) => {
		const near = points.findIndex(({ t }) => isNear(t, timeSec, tolerance));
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
	const times = new Set(item.keyframeTimes.flatMap(moved));
	return rebuilt(
		item,
		[...times].sort((a, b) => a - b),
		(points) =>
			points
				.flatMap((point) => moved(point.t).map((t) => ({ ...point, t })))
				.reduce<Points>(
					(track, point) => upsertKeyframe(track, point, keyframeTolerance),
					[],
				),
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
				if (keeps(t))
					cut = addKeyframeAt(cut, property, t - fromSec, v, { easing: e });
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
