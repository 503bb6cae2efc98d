import type { KeyframePoint } from "../protocol/stack.ts";
import { ease } from "./easings.ts";

/** Keyframes by property name, as items and stack tracks carry them. */
type Keyframes = Readonly<Record<string, readonly KeyframePoint[]>>;

/**
 * The value at `timeSec` from the item's start. A keyframe's easing rules the way to
 * the next one; before the first and after the last keyframe their values hold.
 * Undefined without keyframes.
 */
export function valueAt(
	points: readonly KeyframePoint[] | undefined,
	timeSec: number,
): number | undefined {
	let before: KeyframePoint | undefined;
	let after: KeyframePoint | undefined;
	for (const point of points ?? []) {
		if (point.t <= timeSec) {
			if (!before || point.t >= before.t) before = point;
		} else if (!after || point.t < after.t) after = point;
	}
	if (!before || !after) return (before ?? after)?.v;
	const fraction = (timeSec - before.t) / (after.t - before.t);
	return before.v + (after.v - before.v) * ease(before.e, fraction);
}

/** Every keyframed property's value at `timeSec` from the item's start. */
export function evaluateKeyframes(
	keyframes: Keyframes | undefined,
	timeSec: number,
): Record<string, number> {
	const values: Record<string, number> = {};
	for (const [property, points] of Object.entries(keyframes ?? {})) {
		const value = valueAt(points, timeSec);
		if (value !== undefined) values[property] = value;
	}
	return values;
}
