/*
 * Turns a timeline item into a flat map for JSON and back. On the way out, many values that equal
 * their default become undefined and so vanish from the file; on the way in, each field is checked
 * for its kind and `newTimelineItem` fills in what is absent. Both directions must therefore agree
 * on every default, and changing one changes what stored files mean. A wrong kind in a field makes
 * the whole item fail, while single unusable keyframe times and points are just dropped.
 */
import {
	type KeyframeEasing,
	keyframeEasings,
} from "../../engine/keyframes/easings.ts";
import { pictureValues, soundValues } from "../../protocol/itemValues.ts";
import type { ValueRange } from "../ui/valueRange.ts";
import { lottieTextAssetPath } from "./lottieTextAssetPath.ts";
import { maps, optional, required, type StoredMap } from "./storedFields.ts";
import {
	type CanvasTransform,
	type KeyframePoint,
	type Keyframes,
	newTimelineItem,
	type TimelineItem,
} from "./timelineItem.ts";

/** Fields that hold their default are left out. */
const unless = <T>(otherwise: T, value: T): T | undefined =>
	value === otherwise ? undefined : value;

/** Fields that are read as whole numbers; another one would make the file unreadable. */
const whole = <T extends number | undefined>(value: T) =>
	(value === undefined ? undefined : Math.round(value)) as T;

/**
 * The stored map of an item; JSON leaves its undefined fields out. The item's canvas box
 * and text are not in it: the document stores them beside the clips, by overlay id.
 */
export function timelineClipToJson(item: TimelineItem): StoredMap {
	// The transform and the transition are spread over keys of the item's own map, and
	// `canvasTransform` and `transition` below put them together again. The sound's path goes out
	// under two keys, of which the reader prefers `originalAudioFilePath`.
	const { canvasTransform: placed, transition } = item;
	return {
		clipId: item.clipId,
		startSec: item.startSec,
		durationSec: item.durationSec,
		trimStartSec: item.trimStartSec,
		label: item.label,
		contentDurationSec: item.contentDurationSec,
		fps: item.fps,
		contentOffsetSec: item.contentOffsetSec,
		isImage: unless(false, item.isImage),
		imageSourcePath: item.imageSourcePath,
		activeVersion: item.activeVersion,
		thumbnailVersion: unless(0, item.thumbnailVersion),
		overlayId: item.overlayId,
		effectFilePath: item.effectFilePath,
		audioFilePath: item.audioFilePath,
		originalAudioFilePath: item.audioFilePath,
		audioFilter: item.audioFilter,
		stickerAssetPath: item.stickerAssetPath,
		lottieAssetPath: item.lottieAssetPath,
		mediaOverlayPath: item.mediaOverlayPath,
		isVideoOverlay: item.isVideoOverlay,
		chromaKeyTransparent: item.chromaKeyTransparent,
		tuneValues: item.tuneValues,
		...valuesToJson(pictureValues, item),
		filterIntensity: unless(100, whole(item.filterIntensity)),
		...valuesToJson(soundValues, item),
		peakAmplitude: whole(item.peakAmplitude),
		minStartSec: item.minStartSec,
		rowIndex: item.rowIndex,
		sourceWidth: unless(0, whole(item.sourceWidth)),
		sourceHeight: unless(0, whole(item.sourceHeight)),
		canvasTransformDx: unless(0, placed.positionX),
		canvasTransformDy: unless(0, placed.positionY),
		canvasTransformScale: unless(1, placed.scale),
		canvasTransformRotation: unless(0, placed.rotation),
		canvasTransformMirrored: unless(false, placed.mirrored),
		cropLeft: unless(0, placed.cropLeft),
		cropTop: unless(0, placed.cropTop),
		cropRight: unless(1, placed.cropRight),
		cropBottom: unless(1, placed.cropBottom),
		captionCues: item.captionCues,
		speedFactor: unless(1, item.speedFactor),
		speedSegments: item.speedSegments.length ? item.speedSegments : undefined,
		faceBlurConfig: item.faceBlurConfig,
		animationStartFilePath: item.animationStartFilePath,
		animationEndFilePath: item.animationEndFilePath,
		animationComboFilePath: item.animationComboFilePath,
		animationStartDurationSec: unless(0, item.animationStartDurationSec),
		animationEndDurationSec: unless(0, item.animationEndDurationSec),
		animationComboStartSec: unless(0, item.animationComboStartSec),
		animationComboEndSec: unless(0, item.animationComboEndSec),
		keyframeTimes: item.keyframeTimes.length ? item.keyframeTimes : undefined,
		keyframes: Object.keys(item.keyframes).length ? item.keyframes : undefined,
		transitionShaderPath: transition?.shaderPath,
		transitionDurationSec: transition?.durationSec,
		transitionUniforms: transition?.uniforms,
		lastAiEditPrompt: item.lastAiEditPrompt,
		lastAiEditModel: item.lastAiEditModel,
	};
}

/** The item of a stored map, also of older forms; fails on a missing or wrong field. */
export function timelineClipFromJson(map: StoredMap): TimelineItem {
	// For all three a null counts as missing, and another kind throws.
	const text = (key: string) => optional(map, key, "text");
	const number = (key: string) => optional(map, key, "number");
	const integer = (key: string) => optional(map, key, "integer");
	const lottieAssetPath = text("lottieAssetPath");
	// `maps` alone would give an empty list for a missing field; this keeps an item without cues
	// undefined and one with an empty list empty.
	const cues = optional(map, "captionCues", "list") && maps(map, "captionCues");
	// Absent optional fields arrive as undefined and take their defaults. A `filterIntensity` of
	// 99.6 is rounded to 100 on writing, left out as the default, and comes back as 100.
	return newTimelineItem({
		clipId: required(map, "clipId", "text"),
		label: required(map, "label", "text"),
		startSec: required(map, "startSec", "number"),
		durationSec: required(map, "durationSec", "number"),
		trimStartSec: required(map, "trimStartSec", "number"),
		contentDurationSec: required(map, "contentDurationSec", "number"),
		fps: required(map, "fps", "number"),
		contentOffsetSec: required(map, "contentOffsetSec", "number"),
		isImage: optional(map, "isImage", "flag"),
		imageSourcePath: text("imageSourcePath"),
		activeVersion: integer("activeVersion"),
		thumbnailVersion: integer("thumbnailVersion"),
		overlayId: text("overlayId"),
		effectFilePath: text("effectFilePath"),
		audioFilePath: text("originalAudioFilePath") ?? text("audioFilePath"),
		audioFilter: text("audioFilter"),
		stickerAssetPath: text("stickerAssetPath"),
		lottieAssetPath: lottieAssetPath && lottieTextAssetPath(lottieAssetPath),
		...mediaOverlay(map),
		chromaKeyTransparent: optional(map, "chromaKeyTransparent", "flag"),
		tuneValues: tuneValues(map),
		...valuesFromJson(pictureValues, map),
		filterIntensity: integer("filterIntensity"),
		...valuesFromJson(soundValues, map),
		peakAmplitude: optional(map, "peakAmplitude", "integer"),
		minStartSec: number("minStartSec"),
		rowIndex: integer("rowIndex"),
		sourceWidth: integer("sourceWidth"),
		sourceHeight: integer("sourceHeight"),
		canvasTransform: canvasTransform(map),
		captionCues: cues?.map((cue) => ({
			overlayId: optional(cue, "overlayId", "text") ?? "",
			offsetStartSec: required(cue, "offsetStartSec", "number"),
			offsetEndSec: required(cue, "offsetEndSec", "number"),
			text: optional(cue, "text", "text") ?? "",
			wordTimes: optional(cue, "wordTimes", "list")?.filter(isNumber),
		})),
		speedFactor: number("speedFactor"),
		speedSegments: maps(map, "speedSegments").map((segment) => ({
			sourceEndSec: optional(segment, "sourceEndSec", "number") ?? 0,
			speed: optional(segment, "speed", "number") ?? 1,
		})),
		faceBlurConfig: optional(map, "faceBlurConfig", "map"),
		animationStartFilePath: text("animationStartFilePath"),
		animationEndFilePath: text("animationEndFilePath"),
		animationComboFilePath: text("animationComboFilePath"),
		animationStartDurationSec: number("animationStartDurationSec"),
		animationEndDurationSec: number("animationEndDurationSec"),
		animationComboStartSec: number("animationComboStartSec"),
		animationComboEndSec: number("animationComboEndSec"),
		keyframeTimes: keyframeTimes(map),
		keyframes: keyframes(map),
		transition: transition(map),
		lastAiEditPrompt: text("lastAiEditPrompt"),
		lastAiEditModel: text("lastAiEditModel"),
	});
}

/**
 * Fits both `pictureValues` and `soundValues`, so one pair of functions stores either table, and a
 * name added to a table is stored without a change here.
 */
type Values<Name extends string> = Readonly<
	Record<Name, { range: ValueRange }>
>;

/** Where sliders have no steps of their own, values are whole numbers. */
function valuesToJson<Name extends string>(
	kind: Values<Name>,
	item: Readonly<Record<NoInfer<Name>, number>>,
): StoredMap {
	const map: StoredMap = {};
	for (const name in kind) {
		const { neutral, step } = kind[name].range;
		// Rounding comes before the comparison: with a neutral value of 0 and no step, 0.4 becomes
		// 0 and is left out.
		map[name] = unless(neutral, step ? item[name] : whole(item[name]));
	}
	return map;
}

function valuesFromJson<Name extends string>(
	kind: Values<Name>,
	map: StoredMap,
): Partial<Record<Name, number>> {
	// The kind asked for must mirror the rounding in `valuesToJson`: without a step, a stored 12.5
	// throws and the item cannot be read.
	const values: Partial<Record<Name, number>> = {};
	for (const name in kind)
		values[name] = optional(
			map,
			name,
			kind[name].range.step ? "number" : "integer",
		);
	return values;
}

/** Older files name a video and a picture over the video by separate keys. */
function mediaOverlay(
	map: StoredMap,
): Pick<TimelineItem, "mediaOverlayPath" | "isVideoOverlay"> {
	const video = optional(map, "videoOverlayPath", "text");
	const image = optional(map, "imageOverlayPath", "text");
	// A map with only `imageOverlayPath` gives false, which `isPicture` tests for strictly; with
	// neither older key the kind stays undefined. The newer keys win where they are present.
	const olderKind = video ? true : image ? false : undefined;
	return {
		mediaOverlayPath:
			optional(map, "mediaOverlayPath", "text") ?? video ?? image,
		isVideoOverlay: optional(map, "isVideoOverlay", "flag") ?? olderKind,
	};
}

/**
 * These defaults have to equal the ones that `timelineClipToJson` leaves out: a missing
 * `cropRight` means 1, the uncropped edge, not 0.
 */
function canvasTransform(map: StoredMap): CanvasTransform {
	const number = (key: string, otherwise: number) =>
		optional(map, key, "number") ?? otherwise;
	return {
		positionX: number("canvasTransformDx", 0),
		positionY: number("canvasTransformDy", 0),
		scale: number("canvasTransformScale", 1),
		rotation: number("canvasTransformRotation", 0),
		mirrored: optional(map, "canvasTransformMirrored", "flag") ?? false,
		cropLeft: number("cropLeft", 0),
		cropTop: number("cropTop", 0),
		cropRight: number("cropRight", 1),
		cropBottom: number("cropBottom", 1),
	};
}

/**
 * Tune values are written as they are and rounded only here, so 12.6 is read as 13. One that is
 * null or no number fails the item.
 */
function tuneValues(map: StoredMap): Record<string, number> | undefined {
	const values = optional(map, "tuneValues", "map");
	return (
		values &&
		Object.fromEntries(
			Object.keys(values).map((name) => [
				name,
				Math.round(required(values, name, "number")),
			]),
		)
	);
}

function keyframeTimes(map: StoredMap): number[] {
	const times = optional(map, "keyframeTimes", "list") ?? [];
	// Without the comparison function, sort would order numbers as text and put 10 before 9. A
	// stored list of 10, 2, null, 2 becomes 2, 10.
	return [...new Set(times.filter(isNumber))].sort((a, b) => a - b);
}

/**
 * Does not convert: "1", null and NaN are all refused.
 */
const isNumber = (value: unknown): value is number => Number.isFinite(value);

function keyframes(map: StoredMap): Keyframes {
	const tracks = optional(map, "keyframes", "map") ?? {};
	const read = Object.keys(tracks).map((property) => {
		const points = optional(tracks, property, "list") ?? [];
		return [property, keyframePoints(points)] as const;
	});
	// A property left without points is dropped, so no track that is read is empty.
	return Object.fromEntries(read.filter(([, points]) => points.length));
}

/** In time order; a point that says nothing usable is left out, not the whole project. */
function keyframePoints(stored: unknown[]): KeyframePoint[] {
	const points = stored
		.flatMap((entry): KeyframePoint[] => {
			// `Object` makes null or a bare number safe to take apart; its `t` is then undefined
			// and the next line drops it.
			const { t, v, e } = Object(entry) as StoredMap;
			if (!isNumber(t) || !isNumber(v)) return [];
			// A linear easing is not kept, so a point without `e` is a linear one, and an unknown
			// easing name ends up the same way.
			return [isEasing(e) && e !== "linear" ? { t, v, e } : { t, v }];
		})
		.sort((a, b) => a.t - b.t);
	// Of several points at one time the last one holds.
	return points.filter(({ t }, at) => {
		// Each point is compared with its successor in the sorted list. For times 1, 1, 2 the
		// first is dropped; sorting keeps equal times in stored order, so the later entry wins.
		const next = points[at + 1];
		return !next || next.t - t > 1e-9;
	});
}

const isEasing = (name: unknown): name is KeyframeEasing =>
	keyframeEasings.some((easing) => easing === name);

function transition(map: StoredMap): TimelineItem["transition"] {
	const shaderPath = optional(map, "transitionShaderPath", "text");
	const durationSec = optional(map, "transitionDurationSec", "number");
	const stored = optional(map, "transitionUniforms", "map") ?? {};
	// A transition needs both its shader and its duration; with one missing the item has none. The
	// uniforms are read before this, so a wrong kind there throws even then.
	if (shaderPath === undefined || durationSec === undefined) return undefined;
	// Uniforms stored as null are dropped; other values pass through unchecked.
	const isSet = ([, value]: [string, unknown]) => value !== null;
	const uniforms = Object.fromEntries(Object.entries(stored).filter(isSet));
	return { shaderPath, durationSec, uniforms };
}
