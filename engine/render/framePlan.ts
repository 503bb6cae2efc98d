import type { FaceBlurNow } from "../protocol/faceBlur.ts";
import type {
	BoxFields,
	ClipTransform,
	CropFields,
} from "../protocol/stack.ts";
import type { SteadyViews } from "../steady/steadyViews.ts";
import type { Adjustments } from "./adjustments.ts";

/** A picture of a video, photo or sticker, fetched by whoever asked for the plan. */
export interface WantedPicture {
	/** Of the clip or overlay that shows it; the same from frame to frame. */
	key: string;
	path: string;
	sourceSec: number;
}

export interface TextContent {
	animationJson: string;
	words: string;
	/** When each word is said, in seconds from the text's first moment. */
	wordTimes?: readonly number[];
	fontFamily: string;
	fontPath: string;
	/** For characters that this font lacks. */
	fallbackFonts: readonly string[];
	loop: boolean;
}

/** What a layer shows: the wanted picture with its key, or words in motion. */
export type LayerContent =
	| { kind: "picture"; key: string; steady?: SteadyViews }
	| { kind: "text"; key: string; text: TextContent; timeSec: number };

/** A shader that redraws a picture. */
export interface KernelPass {
	kind: "kernel";
	source: string;
	/** Seconds since the effect began; for animations, from 0, away, to 1, at rest. */
	time: number;
	/** Seconds since it began, whichever way an animation runs, and until it ends. */
	seconds: number;
	length: number;
	/** From 0 to 1. */
	intensity: number;
	/** The picture drawn before was the one before it in the same film. */
	follows?: boolean;
	/** The picture covers all of the canvas. */
	fills?: boolean;
}

/** A colour table over a picture. */
export interface LutPass {
	kind: "lut";
	size: number;
	/** 3 × size³ numbers from 0 to 1, red changing fastest. */
	data: ArrayLike<number>;
	intensity: number;
}

interface AdjustPass {
	kind: "adjust";
	values: Adjustments;
}

export type Pass = KernelPass | LutPass | AdjustPass;

/**
 * What is drawn on a picture, be it a clip's or one over the film. It is compared as a whole:
 * whatever is new here keeps a picture from being passed on as it was filmed.
 */
export interface PictureLook {
	/** From 0 to 1. */
	opacity: number;
	/** Green parts are see-through. */
	chromaKey: boolean;
	faceBlur?: FaceBlurNow;
	animations: KernelPass[];
}

/** The look of a picture on which nothing is drawn. */
export const plainLook: PictureLook = {
	opacity: 1,
	chromaKey: false,
	animations: [],
};

/** A clip of the main track as it stands on the canvas. */
export interface ClipLayer {
	clipId: string;
	content: LayerContent;
	transform: ClipTransform;
	look: PictureLook;
}

interface TransitionStep {
	shaderSource: string;
	/** From 0, the outgoing clip alone, to 1, the incoming clip alone. */
	progress: number;
	uniforms: Readonly<Record<string, unknown>>;
}

/** A text, sticker, picture or video over the main track. */
export interface OverlayLayer {
	id: string;
	content: LayerContent;
	box: BoxFields;
	crop: CropFields;
	look: PictureLook;
}

/** Everything that one moment of a project shows, from back to front. */
export interface FramePlan {
	canvas: { width: number; height: number };
	/** None past the end of the main track, two during a transition. */
	clips: ClipLayer[];
	transition?: TransitionStep;
	/** Filters and effects, over the main track's picture alone. */
	passes: Pass[];
	overlays: OverlayLayer[];
	/** What to fetch before drawing. */
	pictures: WantedPicture[];
	/** What can be made ready meanwhile, so that nothing stutters when it begins. */
	soon: {
		texts: TextLayer[];
		effects: string[];
		transitions: string[];
	};
}

export type TextLayer = Extract<LayerContent, { kind: "text" }>;
