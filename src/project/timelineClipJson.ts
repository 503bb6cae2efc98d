import { lottieTextAssetPath } from "./lottieTextAssetPath.ts";
import {
	maps,
	optional,
	required,
	type StoredMap,
	withoutAbsent,
} from "./storedFields.ts";
import {
	type CanvasTransform,
	type Keyframes,
	newTimelineItem,
	type TimelineItem,
} from "./timelineItem.ts";

/**
 * The stored map of an item. Its canvas box and its text are not in it: the document
 * stores them beside the clips, by overlay id.
 */
export function timelineClipToJson(item: TimelineItem): StoredMap {
	const map: StoredMap = {};
	const put = (key: string, value: unknown, unless?: unknown) => {
		if (value !== undefined && value !== unless) map[key] = value;
	};
	const { canvasTransform: placed, transition } = item;
	put("clipId", item.clipId);
	put("startSec", item.startSec);
	put("durationSec", item.durationSec);
	put("trimStartSec", item.trimStartSec);
	put("label", item.label);
	put("contentDurationSec", item.contentDurationSec);
	put("fps", item.fps);
	put("contentOffsetSec", item.contentOffsetSec);
	put("isImage", item.isImage, false);
	put("imageSourcePath", item.imageSourcePath);
	put("activeVersion", item.activeVersion);
	put("thumbnailVersion", item.thumbnailVersion, 0);
	put("overlayId", item.overlayId);
	put("effectFilePath", item.effectFilePath);
	put("audioFilePath", item.audioFilePath);
	put("originalAudioFilePath", item.audioFilePath);
	put("audioFilter", item.audioFilter);
	put("stickerAssetPath", item.stickerAssetPath);
	put("lottieAssetPath", item.lottieAssetPath);
	put("mediaOverlayPath", item.mediaOverlayPath);
	put("isVideoOverlay", item.isVideoOverlay);
	put("chromaKeyTransparent", item.chromaKeyTransparent);
	put("tuneValues", item.tuneValues);
	put("opacity", item.opacity, 100);
	put("filterIntensity", item.filterIntensity, 100);
	put("audioVolume", item.audioVolume, 100);
	put("audioFadeInSec", item.audioFadeInSec, 0);
	put("audioFadeOutSec", item.audioFadeOutSec, 0);
	put("peakAmplitude", item.peakAmplitude);
	put("minStartSec", item.minStartSec);
	put("rowIndex", item.rowIndex);
	put("sourceWidth", item.sourceWidth, 0);
	put("sourceHeight", item.sourceHeight, 0);
	put("canvasTransformDx", placed.positionX, 0);
	put("canvasTransformDy", placed.positionY, 0);
	put("canvasTransformScale", placed.scale, 1);
	put("canvasTransformRotation", placed.rotation, 0);
	put("canvasTransformMirrored", placed.mirrored, false);
	put("cropLeft", placed.cropLeft, 0);
	put("cropTop", placed.cropTop, 0);
	put("cropRight", placed.cropRight, 1);
	put("cropBottom", placed.cropBottom, 1);
	put("captionCues", item.captionCues);
	put("speedFactor", item.speedFactor, 1);
	if (item.speedSegments.length) put("speedSegments", item.speedSegments);
	put("faceBlurConfig", item.faceBlurConfig);
	put("animationStartFilePath", item.animationStartFilePath);
	put("animationEndFilePath", item.animationEndFilePath);
	put("animationComboFilePath", item.animationComboFilePath);
	put("animationStartDurationSec", item.animationStartDurationSec, 0);
	put("animationEndDurationSec", item.animationEndDurationSec, 0);
	put("animationComboStartSec", item.animationComboStartSec, 0);
	put("animationComboEndSec", item.animationComboEndSec, 0);
	if (item.keyframeTimes.length) put("keyframeTimes", item.keyframeTimes);
	if (Object.keys(item.keyframes).length) put("keyframes", item.keyframes);
	put("transitionShaderPath", transition?.shaderPath);
	put("transitionDurationSec", transition?.durationSec);
	put("transitionUniforms", transition?.uniforms);
	put("lastAiEditPrompt", item.lastAiEditPrompt);
	put("lastAiEditModel", item.lastAiEditModel);
	return map;
}

/** The item of a stored map, also of older forms; fails on a missing or wrong field. */
export function timelineClipFromJson(map: StoredMap): TimelineItem {
	const text = (key: string) => optional(map, key, "text");
	const number = (key: string, otherwise: number) =>
		optional(map, key, "number") ?? otherwise;
	const integer = (key: string, otherwise: number) =>
		optional(map, key, "integer") ?? otherwise;
	const lottieAssetPath = text("lottieAssetPath");
	const cues = optional(map, "captionCues", "list") && maps(map, "captionCues");
	return newTimelineItem(
		withoutAbsent({
			clipId: required(map, "clipId", "text"),
			label: required(map, "label", "text"),
			startSec: required(map, "startSec", "number"),
			durationSec: required(map, "durationSec", "number"),
			trimStartSec: required(map, "trimStartSec", "number"),
			contentDurationSec: required(map, "contentDurationSec", "number"),
			fps: required(map, "fps", "number"),
			contentOffsetSec: required(map, "contentOffsetSec", "number"),
			isImage: optional(map, "isImage", "flag") ?? false,
			imageSourcePath: text("imageSourcePath"),
			activeVersion: integer("activeVersion", 0),
			thumbnailVersion: integer("thumbnailVersion", 0),
			overlayId: text("overlayId"),
			effectFilePath: text("effectFilePath"),
			audioFilePath: text("originalAudioFilePath") ?? text("audioFilePath"),
			audioFilter: text("audioFilter"),
			stickerAssetPath: text("stickerAssetPath"),
			lottieAssetPath: lottieAssetPath && lottieTextAssetPath(lottieAssetPath),
			...mediaOverlay(map),
			chromaKeyTransparent: optional(map, "chromaKeyTransparent", "flag"),
			tuneValues: tuneValues(map),
			opacity: integer("opacity", 100),
			filterIntensity: integer("filterIntensity", 100),
			audioVolume: integer("audioVolume", 100),
			audioFadeInSec: number("audioFadeInSec", 0),
			audioFadeOutSec: number("audioFadeOutSec", 0),
			peakAmplitude: optional(map, "peakAmplitude", "integer"),
			minStartSec: number("minStartSec", 0),
			rowIndex: integer("rowIndex", 0),
			sourceWidth: integer("sourceWidth", 0),
			sourceHeight: integer("sourceHeight", 0),
			canvasTransform: canvasTransform(map),
			captionCues: cues?.map((cue) => ({
				overlayId: required(cue, "overlayId", "text"),
				offsetStartSec: required(cue, "offsetStartSec", "number"),
				offsetEndSec: required(cue, "offsetEndSec", "number"),
				text: required(cue, "text", "text"),
			})),
			speedFactor: number("speedFactor", 1),
			speedSegments: maps(map, "speedSegments").map((segment) => ({
				sourceEndSec: required(segment, "sourceEndSec", "number"),
				speed: required(segment, "speed", "number"),
			})),
			faceBlurConfig: optional(map, "faceBlurConfig", "map"),
			animationStartFilePath: text("animationStartFilePath"),
			animationEndFilePath: text("animationEndFilePath"),
			animationComboFilePath: text("animationComboFilePath"),
			animationStartDurationSec: number("animationStartDurationSec", 0),
			animationEndDurationSec: number("animationEndDurationSec", 0),
			animationComboStartSec: number("animationComboStartSec", 0),
			animationComboEndSec: number("animationComboEndSec", 0),
			keyframeTimes: keyframeTimes(map),
			keyframes: keyframes(map),
			transition: transition(map),
			lastAiEditPrompt: text("lastAiEditPrompt"),
			lastAiEditModel: text("lastAiEditModel"),
		}),
	);
}

/** Older files name a video and a picture over the video by separate keys. */
function mediaOverlay(
	map: StoredMap,
): Pick<TimelineItem, "mediaOverlayPath" | "isVideoOverlay"> {
	const video = optional(map, "videoOverlayPath", "text");
	const image = optional(map, "imageOverlayPath", "text");
	const olderKind = video ? true : image ? false : undefined;
	return {
		mediaOverlayPath:
			optional(map, "mediaOverlayPath", "text") ?? video ?? image,
		isVideoOverlay: optional(map, "isVideoOverlay", "flag") ?? olderKind,
	};
}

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
	for (const time of times)
		if (typeof time !== "number")
			throw new TypeError('"keyframeTimes" must hold numbers');
	return times as number[];
}

function keyframes(map: StoredMap): Keyframes {
	const tracks = optional(map, "keyframes", "map") ?? {};
	return Object.fromEntries(
		Object.keys(tracks).map((property) => [
			property,
			maps(tracks, property).map((point) =>
				withoutAbsent({
					t: required(point, "t", "number"),
					v: required(point, "v", "number"),
					e: easing(point),
				}),
			),
		]),
	);
}

function easing(point: StoredMap): string | undefined {
	const name = optional(point, "e", "text");
	return name === "linear" ? undefined : name;
}

function transition(map: StoredMap): TimelineItem["transition"] {
	const shaderPath = optional(map, "transitionShaderPath", "text");
	const durationSec = optional(map, "transitionDurationSec", "number");
	const uniforms = optional(map, "transitionUniforms", "map") ?? {};
	if (shaderPath === undefined || durationSec === undefined) return undefined;
	return { shaderPath, durationSec, uniforms };
}
