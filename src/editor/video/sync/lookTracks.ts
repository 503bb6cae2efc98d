import type {
	AnimationPhase,
	DynamicTrack,
	StackTrack,
} from "../../../../engine/protocol/stack.ts";
import { pictureValues, valuesOf } from "../../../../protocol/itemValues.ts";
import type { Keyframes, TimelineItem } from "../../../project/timelineItem.ts";
import { baseName } from "../../looks/effectAssets.ts";
import {
	colorProperties,
	type PropertyName,
	tuneProperties,
	tuneValueName,
} from "../timeline/keyframes/itemProperties.ts";
import { animationSpan } from "../timeline/times/clipAnimations.ts";
import { itemFields } from "./itemFields.ts";
import type { ItemFiles } from "./itemFiles.ts";

/** A filter, or the adjustments that take the place of one. */
export function filterTracks(
	item: TimelineItem,
	files: ItemFiles,
): StackTrack[] {
	const path = item.effectFilePath;
	if (item.tuneValues || !path)
		return [
			...tuneTrack(item, "tune", tuneProperties),
			...tuneTrack(item, "color", colorProperties),
		];
	const lut = files.lut(path);
	if (!lut) return [];
	return [
		{
			...itemFields(item),
			type: "filter",
			lutSize: lut.size,
			lutData: lut.data,
		},
	];
}

/** Those of an item's adjustments that go out together, if there are any. */
function tuneTrack(
	item: TimelineItem,
	type: "tune" | "color",
	properties: readonly PropertyName[],
): StackTrack[] {
	const values = properties.flatMap((name) => {
		const value = item.tuneValues?.[tuneValueName(name)];
		return value === undefined ? [] : [[name, value]];
	});
	const keyframes = keyframesOf(item, properties);
	if (!values.length && !properties.some((name) => keyframes[name]?.length))
		return [];
	return [
		{
			...itemFields({ ...item, keyframes }, `${item.clipId}_${type}`),
			type,
			paramsJson: JSON.stringify(Object.fromEntries(values)),
		},
	];
}

const ownKeyframes = new WeakMap<
	readonly PropertyName[],
	WeakMap<Keyframes, Keyframes>
>();

/** The keyframes of some adjustments and of their strength; the same ones each time. */
function keyframesOf(
	{ keyframes }: TimelineItem,
	properties: readonly PropertyName[],
): Keyframes {
	const known = ownKeyframes.get(properties) ?? new WeakMap();
	ownKeyframes.set(properties, known);
	let own = known.get(keyframes);
	if (!own) {
		const names: string[] = [...properties, "intensity"];
		own = Object.fromEntries(
			Object.entries(keyframes).filter(([name]) => names.includes(name)),
		);
		known.set(keyframes, own);
	}
	return own;
}

export function effectTracks(
	item: TimelineItem,
	files: ItemFiles,
): StackTrack[] {
	const path = item.effectFilePath;
	const shaderSource = path && files.effectShader(path);
	if (!shaderSource) return [];
	return [
		{
			...itemFields(item),
			type: "dynamic",
			shaderSource,
		},
	];
}

/** The in, out and combined animations of a clip or an overlay. */
export function animationTracks(
	item: TimelineItem,
	files: ItemFiles,
	targetOverlayId?: string,
): DynamicTrack[] {
	const { durationSec } = item;
	const within = (sec: number, end: number) => Math.min(Math.max(sec, 0), end);
	const lengthIn = within(item.animationStartDurationSec, durationSec);
	const lengthOut = within(
		item.animationEndDurationSec,
		durationSec - lengthIn,
	);
	const track = (
		phase: AnimationPhase,
		path: string | undefined,
		from: number,
		to: number,
	): DynamicTrack[] => {
		const shaderSource = path && from < to && files.animationShader(path);
		if (!shaderSource) return [];
		return [
			{
				trackId: `${item.clipId}_anim_${phase}_${baseName(path)}`,
				startSec: item.startSec + from,
				endSec: item.startSec + to,
				...valuesOf(pictureValues),
				intensity: 100,
				type: "dynamic",
				shaderSource,
				phase,
				...(targetOverlayId === undefined
					? { clipId: item.clipId }
					: { targetOverlayId }),
			},
		];
	};
	return [
		...track("start", item.animationStartFilePath, 0, lengthIn),
		...track(
			"end",
			item.animationEndFilePath,
			durationSec - lengthOut,
			durationSec,
		),
		...track(
			"combo",
			item.animationComboFilePath,
			...animationSpan(item, "combo"),
		),
	];
}
