import type { SpeedSegment } from "../../engine/protocol/edl.ts";
import type {
	BoxFields,
	ClipTransform,
	KeyframePoint,
} from "../../engine/protocol/stack.ts";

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
export interface TimelineItem {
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
	/** Percent. */
	readonly opacity: number;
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
	/** Percent. */
	readonly audioVolume: number;
	readonly audioFadeInSec: number;
	readonly audioFadeOutSec: number;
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

export const defaultPlacement: OverlayPlacement = {
	posX: 0.5,
	posY: 0.5,
	sizeW: 0.2,
	sizeH: 0.2,
	rotation: 0,
};

const defaults = {
	trimStartSec: 0,
	contentOffsetSec: 0,
	rowIndex: 0,
	minStartSec: 0,
	isImage: false,
	sourceWidth: 0,
	sourceHeight: 0,
	activeVersion: 0,
	thumbnailVersion: 0,
	speedFactor: 1,
	speedSegments: [],
	canvasTransform: identityTransform,
	opacity: 100,
	box: defaultPlacement,
	filterIntensity: 100,
	audioVolume: 100,
	audioFadeInSec: 0,
	audioFadeOutSec: 0,
	animationStartDurationSec: 0,
	animationEndDurationSec: 0,
	animationComboStartSec: 0,
	animationComboEndSec: 0,
	keyframeTimes: [],
	keyframes: {},
} satisfies Partial<TimelineItem>;

type Required = "clipId" | "label" | "startSec" | "durationSec" | "fps";

/** An item with the values given; the rest takes its defaults. */
export function newTimelineItem(
	values: Pick<TimelineItem, Required> & Partial<TimelineItem>,
): TimelineItem {
	return { ...defaults, contentDurationSec: values.durationSec, ...values };
}

export function itemEndSec(item: TimelineItem): number {
	return item.startSec + item.durationSec;
}
