import { areCaptions } from "../../../../project/captions.ts";
import {
	findItem,
	type TrackName,
	type Tracks,
} from "../../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import {
	itemProperties,
	itemProperty,
	type PropertyName,
	tuneValueName,
} from "./itemProperties.ts";

const names = Object.keys(itemProperties) as PropertyName[];

/** What keyframes can animate on the items of a track, in the order it is set. */
const animatedOn = (track: TrackName): PropertyName[] =>
	names.filter((name) => isAnimatedOn(track, name));

export function isKeyframeableProperty(property: string): boolean {
	return !!itemProperty(property)?.keyframesOn.length;
}

/** Whether keyframes can animate a property on this track; elsewhere it holds throughout. */
function isAnimatedOn(track: TrackName, property: string): boolean {
	return !!itemProperty(property)?.keyframesOn.includes(track);
}

/** The same for an item: captions stand where all of them stand. */
export function canAnimate(
	item: TimelineItem,
	track: TrackName,
	property: string,
): boolean {
	return !areCaptions(item) && isAnimatedOn(track, property);
}

/** What the item holds where no keyframe says otherwise; none for other properties. */
export function clipPropertyValue(
	item: TimelineItem,
	property: string,
): number | undefined {
	return itemProperty(property)?.read(item);
}

/** The properties of an item that a new keyframe holds. */
export function keyframeablePropertiesOf(
	tracks: Tracks,
	item: TimelineItem,
): PropertyName[] {
	const track = findItem(tracks, item.clipId)?.track;
	if (!track || areCaptions(item)) return [];
	if (track !== "filterClips") return animatedOn(track);
	if (item.effectFilePath) return ["intensity"];
	// Of the adjustments only those that are in use.
	return animatedOn(track).filter(
		(name) =>
			item.keyframes[name]?.length ||
			tuneValueName(name) in { ...item.tuneValues },
	);
}

/** The properties whose keyframes really move them away from the item's own value. */
export function keyframedProperties(item: TimelineItem): Set<string> {
	const moves = ([property, points]: [string, readonly { v: number }[]]) => {
		const value = clipPropertyValue(item, property);
		return points.some(
			({ v }) => value === undefined || Math.abs(v - value) > 1e-6,
		);
	};
	return new Set(
		Object.entries(item.keyframes)
			.filter(moves)
			.map(([property]) => property),
	);
}
