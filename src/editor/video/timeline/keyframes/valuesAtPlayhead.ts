/*
 * Reads and sets the properties of an item as they show at the playhead. Reading prefers the
 * keyframes and falls back to the item's own value. Setting decides once for all given values
 * whether they go on a keyframe or on the whole item; even in the first case, a property that
 * cannot be animated is set for the whole item.
 */
import { valueAt } from "../../../../../engine/keyframes/evaluateKeyframes.ts";
import {
	changeItem,
	findItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import type { TimelineView } from "../tracks/snapping.ts";
import { itemProperty } from "./itemProperties.ts";
import {
	canAnimate,
	clipPropertyValue,
	keyframeablePropertiesOf,
} from "./keyframeProperties.ts";
import {
	addKeyframeOfAll,
	followKeyframesOnValueChange,
	keyframeWindow,
	nearestKeyframe,
	setKeyframedValue,
} from "./keyframes.ts";
import { timeOnItem } from "./timeOnItem.ts";

/** What an item shows of a property at a time of the timeline. */
export function itemValueAt(
	item: TimelineItem,
	property: string,
	timeSec: number,
): number | undefined {
	return (
		valueAt(item.keyframes[property], timeSec - item.startSec) ??
		clipPropertyValue(item, property)
	);
}

/**
 * Sets properties of an item (see `itemProperties`) as the user sees it at the playhead:
 * on the keyframe there, on a new one if any of them is animated, else for the whole item.
 */
export function setItemValues(
	project: ProjectState,
	clipId: string,
	values: Readonly<Record<string, number>>,
	view: TimelineView,
): ProjectState {
	const track = findItem(project, clipId)?.track;
	if (!track) return project;
	const entries = Object.entries(values);
	return changeItem(project, clipId, (item) => {
		const animatable = entries.filter(([name]) =>
			canAnimate(item, track, name),
		);
		const time = timeOnItem(item, view);
		const window = keyframeWindow(view.pixelsPerSecond);
		const isInside = time >= 0 && time < item.durationSec;
		const isOnKeyframe = nearestKeyframe(item, time, window) !== undefined;
		// On a keyframe, one animatable property is enough. Elsewhere one of the given properties
		// must already have points of its own.
		const isAnimated = animatable.some(
			([name]) => isOnKeyframe || item.keyframes[name]?.length,
		);
		if (!isInside || !isAnimated) return entries.reduce(setForWholeItem, item);
		// `setKeyframedValue` changes nothing without a keyframe nearby, so one is made first. It
		// holds all keyframeable properties at their shown values, and the new values then replace
		// some of them.
		const keyed = isOnKeyframe
			? item
			: addKeyframeOfAll(item, keyframeablePropertiesOf(project, item), time);
		return entries.reduce(
			(changed, [name, value]) =>
				canAnimate(item, track, name)
					? setKeyframedValue(changed, name, time, value, window)
					: setForWholeItem(changed, [name, value]),
			keyed,
		);
	});
}

function setForWholeItem(
	item: TimelineItem,
	[property, value]: [string, number],
): TimelineItem {
	const before = clipPropertyValue(item, property);
	// An unknown property or an unchanged value returns the same item object.
	if (before === undefined || before === value) return item;
	const changed = {
		...item,
		...itemProperty(property)?.write(item, value),
	};
	// Needs the value from before the write: points equal to it move along, and points with other
	// values keep theirs.
	return followKeyframesOnValueChange(changed, property, before, value);
}
