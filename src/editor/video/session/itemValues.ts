import { valueAt } from "../../../../engine/keyframes/evaluateKeyframes.ts";
import {
	changeItem,
	type ProjectState,
} from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import {
	clipPropertyValue,
	keyframeablePropertiesOf,
} from "../timeline/keyframeProperties.ts";
import {
	addKeyframeOfAll,
	followKeyframesOnValueChange,
	keyframeWindow,
	nearestKeyframe,
	setKeyframedValue,
} from "../timeline/keyframes.ts";
import type { TimelineView } from "../timeline/snapping.ts";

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
 * Sets properties of an item (see `clipPropertyValue`) as the user sees it at the
 * playhead: on the keyframe there, on a new one if any of them is animated, else for
 * the whole item.
 */
export function setItemValues(
	project: ProjectState,
	clipId: string,
	values: Readonly<Record<string, number>>,
	{ playheadSec, pixelsPerSecond }: TimelineView,
): ProjectState {
	return changeItem(project, clipId, (item) => {
		const time = playheadSec - item.startSec;
		const window = keyframeWindow(pixelsPerSecond);
		const isInside = time >= 0 && time < item.durationSec;
		const isAnimated = Object.keys(values).some(
			(property) => item.keyframes[property]?.length,
		);
		const isOnKeyframe = nearestKeyframe(item, time, window) !== undefined;
		if (!isInside || !(isAnimated || isOnKeyframe))
			return Object.entries(values).reduce(setForWholeItem, item);
		const keyed = isOnKeyframe
			? item
			: addKeyframeOfAll(item, keyframeablePropertiesOf(project, item), time);
		return Object.entries(values).reduce(
			(changed, [property, value]) =>
				setKeyframedValue(changed, property, time, value, window),
			keyed,
		);
	});
}

function setForWholeItem(
	item: TimelineItem,
	[property, value]: [string, number],
): TimelineItem {
	const before = clipPropertyValue(item, property);
	if (before === undefined || before === value) return item;
	const changed = { ...item, ...fieldsOf(item, property, value) };
	return followKeyframesOnValueChange(changed, property, before, value);
}

const canvasFields: Record<string, string> = {
	canvasPosX: "positionX",
	canvasPosY: "positionY",
	canvasScale: "scale",
	canvasRotation: "rotation",
};

/** Where the item keeps a property. */
function fieldsOf(
	item: TimelineItem,
	property: string,
	value: number,
): Partial<TimelineItem> {
	const canvasField = canvasFields[property];
	if (canvasField)
		return {
			canvasTransform: { ...item.canvasTransform, [canvasField]: value },
		};
	if (property in item.box) return { box: { ...item.box, [property]: value } };
	switch (property) {
		case "opacity":
		case "audioVolume":
			return { [property]: Math.round(value) };
		case "intensity":
			return { filterIntensity: Math.round(value) };
		default: {
			const name = property === "warmth" ? "warmness" : property;
			return { tuneValues: { ...item.tuneValues, [name]: Math.round(value) } };
		}
	}
}
