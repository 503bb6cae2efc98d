import type { PictureValues, SoundValues } from "../../protocol/itemValues.ts";
import type { SpeedSegment } from "./edl.ts";
import type { FaceBlur } from "./faceBlur.ts";

/** A value at `t` seconds from the item's start; `e` names its easing unless linear. */
export interface KeyframePoint {
	t: number;
	v: number;
	e?: string;
}

interface Track {
	trackId: string;
	startSec: number;
	endSec: number;
	keyframes?: Readonly<Record<string, readonly KeyframePoint[]>>;
}

/** What the tracks of a picture carry over from their timeline item. */
export interface ItemFields extends Track, PictureValues {
	/** Of a filter, an effect or adjustments, in percent. */
	intensity: number;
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
	/** Only animations have one. */
	phase?: AnimationPhase;
	/** The clip of the main track that it animates … */
	clipId?: string;
	/** … or the overlay. */
	targetOverlayId?: string;
}

/** All that `pictureValues` names of a main clip; its type is that of the first of them. */
export interface ClipValuesTrack extends ItemFields {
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

export interface AudioTrack extends Track, SoundValues {
	type: "audio";
	audioFilePath: string;
	contentOffsetSec: number;
	trimStartSec: number;
	speedSegments?: readonly SpeedSegment[];
}

/** An animated text. Captions have no values of their own. */
export interface TextTrack extends Track, Partial<PictureValues>, BoxFields {
	type: "text";
	overlayId: string;
	fontFamily: string;
	fontPath: string;
	customText: string;
	/** When each word is said, in seconds from the track's start. */
	wordTimes?: readonly number[];
	lottieJsonContent: string;
}

/** A sticker, a GIF or a picture over the video. */
export interface StickerTrack extends ItemFields, BoxFields, CropFields {
	type: "sticker";
	overlayId: string;
	resolvedStickerPath: string;
	mediaOverlayPath: string;
	faceBlur?: FaceBlur;
}

export interface VideoOverlayTrack extends ItemFields, BoxFields, CropFields {
	type: "video_overlay";
	overlayId: string;
	mediaOverlayPath: string;
	overlayTrimStartSec: number;
	chromaKey: boolean;
	speedFactor: number;
	speedSegments?: readonly SpeedSegment[];
	faceBlur?: FaceBlur;
}

export type StackTrack =
	| FilterTrack
	| TuneTrack
	| ColorTrack
	| DynamicTrack
	| ClipValuesTrack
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
