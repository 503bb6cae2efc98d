import type { Edl } from "../protocol/edl.ts";
import type { MediaInfo } from "../protocol/mediaInfo.ts";
import type {
	BoxFields,
	ClipTransform,
	StackTrack,
} from "../protocol/stack.ts";

/** Everything that decides how a moment of the open project looks and sounds. */
export interface EngineProject {
	edl: Edl;
	/** Length of the whole, also where items run past the main track. */
	durationSec: number;
	/** Of every file that `edl` and `tracks` name, by path; missing if unreadable. */
	media: ReadonlyMap<string, MediaInfo>;
	canvas: { width: number; height: number };
	tracks: readonly StackTrack[];
	/** Placement of each main-track clip, by clip id; missing ones fill the canvas. */
	transforms: ReadonlyMap<string, ClipTransform>;
	/** While the user drags a clip, its transform holds and its keyframes rest. */
	gestureActive: boolean;
	faceBlur: ReadonlyMap<string, FaceBlur>;
	/** For the whole project. */
	projectFaceBlur?: FaceBlur;
	/** Values by name, over the whole picture. */
	tune: Readonly<Record<string, number>>;
	/** Filters and effects on trial, in the order they were added. */
	trialEffects: readonly TrialEffect[];
	/** Texts and stickers on trial, in the order they were added. */
	trialOverlays: readonly TrialOverlay[];
	/** Font files for characters that a text's own font lacks, the first ones first. */
	fallbackFonts: readonly string[];
}

export interface FaceBlur {
	blurRadius: number;
	/** Fractions of the source picture: centre and size. */
	targetFaces: { cx: number; cy: number; w: number; h: number }[];
	startTime?: number;
	endTime?: number;
}

export interface TrialEffect {
	effectId: string;
	shaderSource: string;
	lut?: { size: number; data: Float32Array };
}

interface TrialBox extends BoxFields {
	itemId: string;
	/** From 0 to 1. */
	opacity: number;
	/** Below 0: always shown. */
	startSec: number;
	endSec: number;
}

export interface TrialText extends TrialBox {
	type: "lottie";
	lottieJson: string;
	customText: string;
	fontFamily: string;
	fontPath?: string;
	loop: boolean;
	renderWidth: number;
	renderHeight: number;
}

export interface TrialImage extends TrialBox {
	type: "image";
	path: string;
}

export type TrialOverlay = TrialText | TrialImage;

/** New values for an overlay; an opacity of 0 hides it, 1 shows it as it is. */
export type OverlayChange = {
	itemId: string;
	opacity?: number;
} & Partial<BoxFields>;
