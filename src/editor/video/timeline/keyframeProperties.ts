import type { Tracks } from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";

/** Tune values that keyframes can animate; "warmth" is stored as "warmness". */
const tuneProperties = [
	"brightness",
	"contrast",
	"hue",
	"saturation",
	"warmth",
	"blur",
	"sharpness",
] as const;
const colorProperties = ["colorRed", "colorGreen", "colorBlue"] as const;
const boxProperties = ["posX", "posY", "sizeW", "sizeH", "rotation"] as const;
const canvasProperties = {
	canvasPosX: "positionX",
	canvasPosY: "positionY",
	canvasScale: "scale",
	canvasRotation: "rotation",
} as const;

const keyframeable = new Set<string>([
	"opacity",
	"audioVolume",
	...boxProperties,
	...Object.keys(canvasProperties),
	"intensity",
	...tuneProperties,
	...colorProperties,
]);

export function isKeyframeableProperty(property: string): boolean {
	return keyframeable.has(property);
}

/** What the item holds where no keyframe says otherwise; none for other properties. */
export function clipPropertyValue(
	item: TimelineItem,
	property: string,
): number | undefined {
	if (!isKeyframeableProperty(property)) return undefined;
	if (property === "opacity" || property === "audioVolume")
		return item[property];
	if (property === "intensity") return item.filterIntensity;
	if (property in item.box) return item.box[property as keyof typeof item.box];
	if (property in canvasProperties)
		return item.canvasTransform[
			canvasProperties[property as keyof typeof canvasProperties]
		];
	const tuneName = property === "warmth" ? "warmness" : property;
	return item.tuneValues?.[tuneName] ?? 0;
}

export interface KeyframeableProperty {
	property: string;
	value: number;
	/** The engine's track that carries the property. */
	trackId: string;
}

/** The properties of an item that keyframes can animate, in the order they are set. */
export function keyframeablePropertiesOf(
	tracks: Tracks,
	item: TimelineItem,
): KeyframeableProperty[] {
	const holds = (track: keyof Tracks) =>
		tracks[track].some(({ clipId }) => clipId === item.clipId);
	const on = (suffix: string, properties: readonly string[]) =>
		properties.map((property) => ({
			property,
			value: clipPropertyValue(item, property) ?? 0,
			trackId: item.clipId + suffix,
		}));
	if (holds("videoClips"))
		return [
			...on("_opacity", ["opacity"]),
			...on("_canvas", Object.keys(canvasProperties)),
		];
	if (holds("audioClips")) return on("", ["audioVolume"]);
	if (holds("videoOverlayClips"))
		return [
			...on("_audio", ["audioVolume"]),
			...on("", [...boxProperties, "opacity"]),
		];
	if (holds("textClips")) return on("", boxProperties);
	if (!holds("filterClips")) return [];
	if (item.effectFilePath) return on("", ["intensity"]);

	const animated = (property: string) => item.keyframes[property]?.length;
	const tuned = Object.keys(item.tuneValues ?? {}).map((name) =>
		name === "warmness" ? "warmth" : name,
	);
	const isColor = (name: string) => colorProperties.some((it) => it === name);
	const tunes = new Set([
		...tuned.filter((name) => isKeyframeableProperty(name) && !isColor(name)),
		...tuneProperties.filter(animated),
	]);
	return [
		...on("_tune", [...tunes]),
		...on(
			"_color",
			colorProperties.filter((name) => tuned.includes(name) || animated(name)),
		),
	];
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
