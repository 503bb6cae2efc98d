import {
	findItem,
	type TrackName,
	type Tracks,
} from "../../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import {
	itemProperty,
	type PropertyName,
	tuneValueName,
} from "../itemProperties.ts";

export const tuneProperties = [
	"brightness",
	"contrast",
	"hue",
	"saturation",
	"warmth",
	"blur",
	"sharpness",
] as const satisfies readonly PropertyName[];

export const colorProperties = [
	"colorRed",
	"colorGreen",
	"colorBlue",
] as const satisfies readonly PropertyName[];

const box: PropertyName[] = ["posX", "posY", "sizeW", "sizeH", "rotation"];
const canvas: PropertyName[] = [
	"canvasPosX",
	"canvasPosY",
	"canvasScale",
	"canvasRotation",
];

/** What keyframes can animate on the items of a track, in the order it is set. */
const animated: Record<TrackName, readonly PropertyName[]> = {
	videoClips: ["opacity", ...canvas],
	audioClips: ["audioVolume"],
	videoOverlayClips: ["audioVolume", ...box, "opacity"],
	textClips: box,
	filterClips: ["intensity", ...tuneProperties, ...colorProperties],
	effectClips: [],
};

const keyframeable = new Set<string>(Object.values(animated).flat());

export function isKeyframeableProperty(property: string): boolean {
	return keyframeable.has(property);
}

/** Whether keyframes can animate a property on this track; elsewhere it holds throughout. */
export function isAnimatedOn(track: TrackName, property: string): boolean {
	return animated[track].some((name) => name === property);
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
	if (!track) return [];
	if (track !== "filterClips") return [...animated[track]];
	if (item.effectFilePath) return ["intensity"];
	// Of the adjustments only those that are in use.
	return animated.filterClips.filter(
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
