import type { SpeedSegment } from "../../engine/protocol/edl.ts";
import type {
	BoxFields,
	ClipTransform,
	KeyframePoint,
} from "../../engine/protocol/stack.ts";
import {
	type PictureValues,
	pictureValues,
	type SoundValues,
	soundValues,
	valuesOf,
} from "../../protocol/itemValues.ts";

export type { KeyframePoint, SpeedSegment };

/** Placement of a clip on the canvas: canvas fractions from its centre, radians, crop. */
export type CanvasTransform = Readonly<ClipTransform>;

/** Where an overlay lies: fractions of the canvas from its top left corner, radians. */
export type OverlayPlacement = Readonly<BoxFields>;

/** One caption of a captions item; the times count from the item's untrimmed start. */
export interface OverlayCaptionCue {
	readonly overlayId: string;
	readonly offsetStartSec: number;
	readonly offsetEndSec: number;
	readonly text: string;
	/** When each of its words is said. */
	readonly wordTimes?: readonly number[];
}

/** How a main clip passes into the next one. */
export interface ClipTransition {
	readonly shaderPath: string;
	readonly durationSec: number;
	readonly uniforms: Readonly<Record<string, unknown>>;
}

export type Keyframes = Readonly<Record<string, readonly KeyframePoint[]>>;

/**
 * One entry of a track: a clip, text, effect, filter, sound or overlay. The list that
 * holds it says which. Items never change: an edit puts new ones in their place, so
 * that undo steps share whatever stayed the same. Paths of files are storage-relative.
 */
export interface TimelineItem
	extends Readonly<PictureValues>,
		Readonly<SoundValues> {
	readonly clipId: string;
	readonly label: string;
	readonly startSec: number;
	readonly durationSec: number;
	/** Source time of the first frame shown. */
	readonly trimStartSec: number;
	readonly contentDurationSec: number;
	readonly contentOffsetSec: number;
	/** 0 for items without frames. */
	readonly fps: number;
	/** Lane of the item inside its track group. */
	readonly rowIndex: number;
	readonly minStartSec: number;

	readonly isImage: boolean;
	readonly imageSourcePath?: string;
	readonly sourceWidth: number;
	readonly sourceHeight: number;
	/** Version folders of the clip's media. */
	readonly activeVersion: number;
	readonly thumbnailVersion: number;

	/** Constant speed; `speedSegments` replaces it when there are any. */
	readonly speedFactor: number;
	readonly speedSegments: readonly SpeedSegment[];

	readonly canvasTransform: CanvasTransform;
	readonly transition?: ClipTransition;
	readonly faceBlurConfig?: Readonly<Record<string, unknown>>;

	/** Names the item's box on the canvas; captions have one for each cue instead. */
	readonly overlayId?: string;
	readonly box: OverlayPlacement;
	readonly stickerAssetPath?: string;
	readonly lottieAssetPath?: string;
	readonly customText?: string;
	readonly fontFamily?: string;
	readonly captionCues?: readonly OverlayCaptionCue[];
	readonly mediaOverlayPath?: string;
	readonly isVideoOverlay?: boolean;
	readonly chromaKeyTransparent?: boolean;

	/** Percent. */
	readonly filterIntensity: number;
	readonly effectFilePath?: string;
	readonly tuneValues?: Readonly<Record<string, number>>;

	/** The sound as it was added; `audioFilter` names the voice effect laid over it. */
	readonly audioFilePath?: string;
	readonly audioFilter?: string;
	readonly peakAmplitude?: number;

	readonly animationStartFilePath?: string;
	readonly animationStartDurationSec: number;
	readonly animationEndFilePath?: string;
	readonly animationEndDurationSec: number;
	readonly animationComboFilePath?: string;
	readonly animationComboStartSec: number;
	readonly animationComboEndSec: number;

	/** Seconds from the item's start at which any property has a keyframe, ascending. */
	readonly keyframeTimes: readonly number[];
	/** By property name, each in time order. */
	readonly keyframes: Keyframes;

	readonly lastAiEditPrompt?: string;
	readonly lastAiEditModel?: string;
}

export const identityTransform: CanvasTransform = {
	positionX: 0,
	positionY: 0,
	scale: 1,
	rotation: 0,
	mirrored: false,
	cropLeft: 0,
	cropTop: 0,
	cropRight: 1,
	cropBottom: 1,
};

const defaultPlacement: OverlayPlacement = {
	posX: 0.5,
	posY: 0.5,
	sizeW: 0.2,
	sizeH: 0.2,
	rotation: 0,
};

type Required = "clipId" | "label" | "startSec" | "durationSec" | "fps";

/**
 * An item with the values given; the rest takes its defaults. Every item names all its
 * fields in this order: engines read and copy objects of one shape many times faster.
 */
export function newTimelineItem(
	values: Pick<TimelineItem, Required> & Partial<TimelineItem>,
): TimelineItem {
	return {
		clipId: values.clipId,
		label: values.label,
		startSec: values.startSec,
		durationSec: values.durationSec,
		trimStartSec: values.trimStartSec ?? 0,
		contentDurationSec: values.contentDurationSec ?? values.durationSec,
		contentOffsetSec: values.contentOffsetSec ?? 0,
		fps: values.fps,
		rowIndex: values.rowIndex ?? 0,
		minStartSec: values.minStartSec ?? 0,
		isImage: values.isImage ?? false,
		imageSourcePath: values.imageSourcePath,
		sourceWidth: values.sourceWidth ?? 0,
		sourceHeight: values.sourceHeight ?? 0,
		activeVersion: values.activeVersion ?? 0,
		thumbnailVersion: values.thumbnailVersion ?? 0,
		speedFactor: values.speedFactor ?? 1,
		speedSegments: values.speedSegments ?? [],
		canvasTransform: values.canvasTransform ?? identityTransform,
		...valuesOf(pictureValues, values),
		transition: values.transition,
		faceBlurConfig: values.faceBlurConfig,
		overlayId: values.overlayId,
		box: values.box ?? defaultPlacement,
		stickerAssetPath: values.stickerAssetPath,
		lottieAssetPath: values.lottieAssetPath,
		customText: values.customText,
		fontFamily: values.fontFamily,
		captionCues: values.captionCues,
		mediaOverlayPath: values.mediaOverlayPath,
		isVideoOverlay: values.isVideoOverlay,
		chromaKeyTransparent: values.chromaKeyTransparent,
		filterIntensity: values.filterIntensity ?? 100,
		effectFilePath: values.effectFilePath,
		tuneValues: values.tuneValues,
		audioFilePath: values.audioFilePath,
		audioFilter: values.audioFilter,
		...valuesOf(soundValues, values),
		peakAmplitude: values.peakAmplitude,
		animationStartFilePath: values.animationStartFilePath,
		animationStartDurationSec: values.animationStartDurationSec ?? 0,
		animationEndFilePath: values.animationEndFilePath,
		animationEndDurationSec: values.animationEndDurationSec ?? 0,
		animationComboFilePath: values.animationComboFilePath,
		animationComboStartSec: values.animationComboStartSec ?? 0,
		animationComboEndSec: values.animationComboEndSec ?? 0,
		keyframeTimes: values.keyframeTimes ?? [],
		keyframes: values.keyframes ?? {},
		lastAiEditPrompt: values.lastAiEditPrompt,
		lastAiEditModel: values.lastAiEditModel,
	};
}

export function itemEndSec(item: TimelineItem): number {
	return item.startSec + item.durationSec;
}

/** Times that differ by less are the same but for rounding. */
export const roundingSec = 1e-6;

/** Whether an item shows a photo, on the main track or over it. */
export const isPicture = (item: TimelineItem): boolean =>
	item.isImage || item.isVideoOverlay === false;
