import type {
	AnimationPhase,
	AudioTrack,
	CropFields,
	DynamicTrack,
	ItemFields,
	StackTrack,
	TextTrack,
} from "../../../../engine/protocol/stack.ts";
import type { ProjectState } from "../../../project/projectDocument.ts";
import {
	identityTransform,
	itemEndSec,
	type Keyframes,
	type TimelineItem,
} from "../../../project/timelineItem.ts";
import { baseName } from "../../looks/effectAssets.ts";
import type { HeardSound } from "../sound/voiceEffects.ts";
import {
	type PropertyName,
	tuneValueName,
} from "../timeline/itemProperties.ts";
import {
	colorProperties,
	tuneProperties,
} from "../timeline/keyframeProperties.ts";
import { canvasTransformEquals } from "./canvasTransformEquals.ts";
import type { ItemFiles } from "./itemFiles.ts";

export interface StackOptions {
	/** The effect, filter or sound whose content is being picked anew. */
	replacedId?: string;
	/** The overlay that is shown alone. */
	isolatedId?: string;
}

const canvasKeys = [
	"canvasPosX",
	"canvasPosY",
	"canvasScale",
	"canvasRotation",
];

/** Everything that lies over the main video track, as the engine draws and mixes it. */
export function buildCompositorStack(
	project: ProjectState,
	files: ItemFiles,
	{ replacedId, isolatedId }: StackOptions = {},
): StackTrack[] {
	const kept = (item: TimelineItem) => item.clipId !== replacedId;
	const shown = (item: TimelineItem) => item.clipId !== isolatedId;
	return [
		...project.filterClips
			.filter(kept)
			.flatMap((item) => filterTracks(item, files)),
		...project.effectClips
			.filter(kept)
			.flatMap((item) => effectTracks(item, files)),
		...project.videoClips.flatMap((item) => animationTracks(item, files)),
		...project.videoOverlayClips
			.filter((item) => item.overlayId)
			.flatMap((item) => animationTracks(item, files, item.overlayId)),
		...project.videoClips.filter(isFaded).map(opacityTrack),
		...project.videoClips.filter(isPlaced).map(canvasTrack),
		...project.audioClips
			.filter(kept)
			.map((item) => soundTrack(item, files.heardSound(item))),
		...project.videoOverlayClips
			.filter((item) => item.isVideoOverlay)
			.map((item) => overlaySoundTrack(item, files)),
		...project.textClips.flatMap((item) =>
			item.captionCues?.length
				? captionTracks(item, files)
				: textTrack(item, files),
		),
		...project.videoOverlayClips
			.filter(shown)
			.map((item) => mediaTrack(item, files)),
	];
}

function itemFields(item: TimelineItem, trackId = item.clipId): ItemFields {
	const hasKeyframes = Object.values(item.keyframes).some(
		(points) => points.length > 0,
	);
	return {
		trackId,
		startSec: item.startSec,
		endSec: itemEndSec(item),
		label: item.label,
		durationSec: item.durationSec,
		contentDurationSec: item.contentDurationSec,
		trimStartSec: item.trimStartSec,
		contentOffsetSec: item.contentOffsetSec,
		fps: item.fps,
		sourceWidth: item.sourceWidth,
		sourceHeight: item.sourceHeight,
		activeVersion: item.activeVersion,
		thumbnailVersion: item.thumbnailVersion,
		minStartSec: item.minStartSec,
		rowIndex: item.rowIndex,
		opacity: item.opacity,
		intensity: item.filterIntensity,
		...(item.keyframeTimes.length && { keyframeTimes: item.keyframeTimes }),
		...(hasKeyframes && { keyframes: item.keyframes }),
	};
}

function filterTracks(item: TimelineItem, files: ItemFiles): StackTrack[] {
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
			shaderSource: "",
			effectFilePath: path,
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

function effectTracks(item: TimelineItem, files: ItemFiles): StackTrack[] {
	const path = item.effectFilePath;
	const shaderSource = path && files.effectShader(path);
	if (!shaderSource) return [];
	return [
		{
			...itemFields(item),
			type: "dynamic",
			shaderSource,
			effectFilePath: path,
		},
	];
}

/** The in, out and combined animations of a clip or an overlay. */
function animationTracks(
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
		const length = to - from;
		return [
			{
				trackId: `${item.clipId}_anim_${phase}_${baseName(path)}`,
				startSec: item.startSec + from,
				endSec: item.startSec + to,
				label: "animation",
				durationSec: length,
				contentDurationSec: length,
				trimStartSec: 0,
				contentOffsetSec: 0,
				fps: item.fps,
				sourceWidth: item.sourceWidth,
				sourceHeight: item.sourceHeight,
				activeVersion: 0,
				thumbnailVersion: 0,
				minStartSec: 0,
				rowIndex: 0,
				opacity: 100,
				intensity: 100,
				type: "dynamic",
				shaderSource,
				effectFilePath: path,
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
			within(item.animationComboStartSec, durationSec),
			within(item.animationComboEndSec, durationSec),
		),
	];
}

const hasKeyframes = (
	{ keyframes }: Pick<TimelineItem, "keyframes">,
	keys: string[],
) => keys.some((key) => keyframes[key]?.length);

const isFaded = (item: TimelineItem) =>
	item.opacity !== 100 || hasKeyframes(item, ["opacity"]);

const isPlaced = (item: TimelineItem) =>
	!canvasTransformEquals(item.canvasTransform, identityTransform) ||
	hasKeyframes(item, canvasKeys);

const opacityTrack = (item: TimelineItem): StackTrack => ({
	...itemFields(item, `${item.clipId}_opacity`),
	type: "opacity",
	clipId: item.clipId,
});

function canvasTrack(item: TimelineItem): StackTrack {
	const { positionX, positionY, scale, rotation, mirrored } =
		item.canvasTransform;
	return {
		...itemFields(item, `${item.clipId}_canvas`),
		type: "canvas_transform",
		clipId: item.clipId,
		canvasPosX: positionX,
		canvasPosY: positionY,
		canvasScale: scale,
		canvasRotation: rotation,
		canvasMirrored: mirrored,
		...cropOf(item),
	};
}

function soundTrack(item: TimelineItem, heard: HeardSound): AudioTrack {
	const track = audioTrack(item, heard.path, item.clipId);
	const contentOffsetSec = track.contentOffsetSec - heard.fromSec;
	return { ...track, contentOffsetSec };
}

function audioTrack(
	item: TimelineItem,
	path: string,
	trackId: string,
): AudioTrack {
	return {
		...itemFields(item, trackId),
		type: "audio",
		audioFilePath: path,
		audioVolume: item.audioVolume,
		audioFadeInSec: item.audioFadeInSec,
		audioFadeOutSec: item.audioFadeOutSec,
	};
}

const overlaySoundTrack = (
	item: TimelineItem,
	files: ItemFiles,
): AudioTrack => ({
	...audioTrack(item, files.mediaPath(item), `${item.clipId}_audio`),
	...(item.speedSegments.length && { speedSegments: item.speedSegments }),
});

const noContent = {
	stickerAssetPath: "",
	resolvedStickerPath: "",
	lottieAssetPath: "",
	fontFamily: "",
	customText: "",
	fontPath: "",
	lottieJsonContent: "",
	mediaOverlayPath: "",
	isVideoOverlay: false,
};

function animatedText(item: TimelineItem, files: ItemFiles) {
	const path = item.lottieAssetPath;
	return {
		...noContent,
		lottieAssetPath: path ?? "",
		fontFamily: item.fontFamily ?? "",
		fontPath: path ? files.fontPath(item) : "",
		lottieJsonContent: path ? files.lottieJson(path) : "",
	};
}

/** One track for each caption that can be seen inside its item. */
function captionTracks(item: TimelineItem, files: ItemFiles): TextTrack[] {
	const end = itemEndSec(item);
	const inside = (offset: number) =>
		Math.min(
			Math.max(item.startSec - item.trimStartSec + offset, item.startSec),
			end,
		);
	return (item.captionCues ?? [])
		.map(
			(cue): TextTrack => ({
				trackId: cue.overlayId,
				startSec: inside(cue.offsetStartSec),
				endSec: inside(cue.offsetEndSec),
				label: cue.text,
				type: "text",
				overlayId: cue.overlayId,
				...item.box,
				...animatedText(item, files),
				customText: cue.text,
			}),
		)
		.filter((track) => track.startSec < track.endSec);
}

function textTrack(item: TimelineItem, files: ItemFiles): StackTrack {
	const content = {
		...itemFields(item),
		overlayId: item.overlayId ?? "",
		...item.box,
		...animatedText(item, files),
		customText: item.customText ?? "",
		stickerAssetPath: item.stickerAssetPath ?? "",
		resolvedStickerPath: item.stickerAssetPath
			? files.localPath(item.stickerAssetPath)
			: "",
		...cropOf(item),
	};
	return item.lottieAssetPath
		? { ...content, type: "text" }
		: { ...content, type: "sticker" };
}

function mediaTrack(item: TimelineItem, files: ItemFiles): StackTrack {
	const shared = {
		...itemFields(item),
		overlayId: item.overlayId ?? "",
		...item.box,
		mediaOverlayPath: files.mediaPath(item),
		...cropOf(item),
	};
	if (!item.isVideoOverlay)
		return { ...noContent, ...shared, type: "sticker", isVideoOverlay: false };
	return {
		...shared,
		type: "video_overlay",
		isVideoOverlay: true,
		overlayTrimStartSec: item.contentOffsetSec + item.trimStartSec,
		chromaKey: item.chromaKeyTransparent ?? false,
		speedFactor: item.speedFactor > 0 ? item.speedFactor : 1,
		...(item.speedSegments.length && { speedSegments: item.speedSegments }),
	};
}

const cropOf = ({ canvasTransform }: TimelineItem): CropFields => ({
	cropLeft: canvasTransform.cropLeft,
	cropTop: canvasTransform.cropTop,
	cropRight: canvasTransform.cropRight,
	cropBottom: canvasTransform.cropBottom,
});
