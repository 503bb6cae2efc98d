import type { SpeedSegment } from "./edl.ts";
import type { PictureValues, SoundValues } from "./itemValues.ts";

/** A value at `t` seconds from the item's start; `e` names its easing unless linear. */
export interface KeyframePoint {
	t: number;
	v: number;
	e?: string;
}

interface Timed {
	trackId: string;
	startSec: number;
	endSec: number;
	label: string;
}

/** What a track carries over from the timeline item it was made from. */
export interface ItemFields extends Timed, PictureValues {
	durationSec: number;
	contentDurationSec: number;
	trimStartSec: number;
	contentOffsetSec: number;
	fps: number;
	sourceWidth: number;
	sourceHeight: number;
	activeVersion: number;
	thumbnailVersion: number;
	minStartSec: number;
	rowIndex: number;
	/** Percent. */
	intensity: number;
	keyframeTimes?: readonly number[];
	keyframes?: Readonly<Record<string, readonly KeyframePoint[]>>;
}

export interface CropFields {
	cropLeft: number;
	cropTop: number;
	cropRight: number;
	cropBottom: number;
}

/** A box on the canvas: fractions of its size from the top left corner, radians. */
export interface BoxFields {
	posX: number;
	posY: number;
	sizeW: number;
	sizeH: number;
	rotation: number;
}

interface FilterTrack extends ItemFields {
	type: "filter";
	shaderSource: string;
	effectFilePath: string;
	lutSize: number;
	/** 3 × lutSize³ numbers from 0 to 1, in the order of the cube file. */
	lutData: ArrayLike<number>;
}

interface TuneTrack extends ItemFields {
	type: "tune";
	/** JSON text of the tune values by name. */
	paramsJson: string;
}

interface ColorTrack extends ItemFields {
	type: "color";
	/** JSON text with `colorRed`, `colorGreen` and `colorBlue`. */
	paramsJson: string;
}

/** An animation brings its item in, takes it out, or lets it leave and return. */
export type AnimationPhase = "start" | "end" | "combo";

/** A shader effect over the main picture, or the animation of one clip or overlay. */
export interface DynamicTrack extends ItemFields {
	type: "dynamic";
	shaderSource: string;
	effectFilePath: string;
	/** Only animations have one. */
	phase?: AnimationPhase;
	/** The clip of the main track that it animates … */
	clipId?: string;
	/** … or the overlay. */
	targetOverlayId?: string;
}

export interface OpacityTrack extends ItemFields {
	type: "opacity";
	clipId: string;
}

export interface CanvasTransformTrack extends ItemFields, CropFields {
	type: "canvas_transform";
	clipId: string;
	canvasPosX: number;
	canvasPosY: number;
	canvasScale: number;
	canvasRotation: number;
	canvasMirrored: boolean;
}

export interface AudioTrack extends ItemFields, SoundValues {
	type: "audio";
	audioFilePath: string;
	originalAudioFilePath?: string;
	audioFilterName?: string;
	paramsJson?: string;
	speedSegments?: readonly SpeedSegment[];
}

interface OverlayContent extends BoxFields {
	overlayId: string;
	stickerAssetPath: string;
	resolvedStickerPath: string;
	lottieAssetPath: string;
	fontFamily: string;
	customText: string;
	fontPath: string;
	lottieJsonContent: string;
	mediaOverlayPath: string;
	isVideoOverlay: boolean;
}

/** An animated text. */
export interface TextTrack
	extends Partial<Omit<ItemFields, keyof Timed>>,
		OverlayContent,
		Timed {
	type: "text";
}

/** A sticker, a GIF or a picture over the video. */
export interface StickerTrack extends ItemFields, OverlayContent, CropFields {
	type: "sticker";
}

export interface VideoOverlayTrack extends ItemFields, BoxFields, CropFields {
	type: "video_overlay";
	overlayId: string;
	mediaOverlayPath: string;
	isVideoOverlay: true;
	overlayTrimStartSec: number;
	chromaKey: boolean;
	speedFactor: number;
	speedSegments?: readonly SpeedSegment[];
}

export type StackTrack =
	| FilterTrack
	| TuneTrack
	| ColorTrack
	| DynamicTrack
	| OpacityTrack
	| CanvasTransformTrack
	| AudioTrack
	| TextTrack
	| StickerTrack
	| VideoOverlayTrack;

export type StackMutation =
	| { op: "set_all"; tracks: readonly StackTrack[] }
	| { op: "update_track"; trackId: string; patch: Record<string, unknown> }
	| { op: "clear_tracks" };

/** Placement of a clip: canvas fractions from its centre; scale 1 fits it inside. */
export interface ClipTransform extends CropFields {
	positionX: number;
	positionY: number;
	scale: number;
	rotation: number;
	mirrored: boolean;
}
