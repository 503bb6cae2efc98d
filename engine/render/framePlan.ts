import { evaluateKeyframes } from "../keyframes/evaluateKeyframes.ts";
import type {
	EngineProject,
	FaceBlur,
	TrialEffect,
} from "../project/engineProject.ts";
import type { EdlClip } from "../protocol/edl.ts";
import type {
	BoxFields,
	CanvasTransformTrack,
	ClipTransform,
	CropFields,
	DynamicTrack,
	ItemFields,
	OpacityTrack,
	StackTrack,
	StickerTrack,
	TextTrack,
	VideoOverlayTrack,
} from "../protocol/stack.ts";
import { type Adjustments, adjustmentsOf } from "./adjustments.ts";
import { wholePicture } from "./placement.ts";
import { clipDuration, sourceOffsetAt } from "./timeMap.ts";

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
	fontFamily: string;
	fontPath: string;
	/** For characters that this font lacks. */
	fallbackFonts: readonly string[];
	loop: boolean;
}

/** What a layer shows: the wanted picture with its key, or words in motion. */
export type LayerContent =
	| { kind: "picture"; key: string }
	| { kind: "text"; key: string; text: TextContent; timeSec: number };

/** A shader that redraws a picture. */
export interface KernelPass {
	kind: "kernel";
	source: string;
	/** Seconds since the effect began; for animations, from 0, away, to 1, at rest. */
	time: number;
	/** From 0 to 1. */
	intensity: number;
}

/** A colour table over a picture. */
export interface LutPass {
	kind: "lut";
	size: number;
	/** 3 × size³ numbers from 0 to 1, red changing fastest. */
	data: ArrayLike<number>;
	intensity: number;
}

export interface AdjustPass {
	kind: "adjust";
	values: Adjustments;
}

export type Pass = KernelPass | LutPass | AdjustPass;

/** A clip of the main track as it stands on the canvas. */
export interface ClipLayer {
	clipId: string;
	content: LayerContent;
	transform: ClipTransform;
	/** From 0 to 1. */
	opacity: number;
	faceBlur?: FaceBlur;
	animations: KernelPass[];
}

export interface TransitionStep {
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
	/** From 0 to 1. */
	opacity: number;
	/** Green parts are see-through. */
	chromaKey: boolean;
	animations: KernelPass[];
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
	/** Over everything. */
	finalPasses: Pass[];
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

const fitted: ClipTransform = {
	positionX: 0,
	positionY: 0,
	scale: 1,
	rotation: 0,
	mirrored: false,
	...wholePicture,
};

/** A time this close to an end belongs to what ends there. */
const lastMoment = 0.001;

/** How many seconds ahead texts and shaders are made ready. */
const foresight = 1.5;

/**
 * What the project shows at a time of its timeline. The last moment holds after the
 * project's end.
 */
export function planFrame(project: EngineProject, timeSec: number): FramePlan {
	const now = Math.max(0, Math.min(timeSec, project.durationSec - lastMoment));
	return new FramePlanner(project, now).plan();
}

class FramePlanner {
	private readonly pictures: WantedPicture[] = [];
	private readonly active: StackTrack[];

	constructor(
		private readonly project: EngineProject,
		private readonly now: number,
	) {
		this.active = project.tracks.filter(
			(track) => track.startSec <= now && now < track.endSec,
		);
	}

	plan(): FramePlan {
		const { canvas, trialEffects } = this.project;
		const trials = (isFinal: boolean) =>
			trialEffects
				.filter((effect) => isOverEverything(effect) === isFinal)
				.flatMap((effect) => this.trialPass(effect) ?? []);
		return {
			canvas,
			...this.mainTrack(),
			passes: [
				...this.active.flatMap((track) => this.passOf(track) ?? []),
				...trials(false),
				...this.projectTune(),
			],
			overlays: this.overlays(),
			finalPasses: trials(true),
			pictures: this.pictures,
			soon: this.soon(),
		};
	}

	private soon(): FramePlan["soon"] {
		const { edl, tracks } = this.project;
		const isSoon = (startSec: number) =>
			startSec > this.now && startSec < this.now + foresight;
		const next = tracks.filter((track) => isSoon(track.startSec));
		return {
			texts: next.flatMap((track) =>
				track.type === "text" && track.lottieJsonContent
					? this.text(track)
					: [],
			),
			effects: next.flatMap((track) =>
				track.type === "dynamic" ? track.shaderSource : [],
			),
			transitions: edl.transitions
				.filter((join) => isSoon(edl.clips[join.toClipIndex]?.offsetSec ?? 0))
				.map((join) => join.shaderSource),
		};
	}

	/** The clip under the playhead, or the two that a transition joins. */
	private mainTrack(): Pick<FramePlan, "clips" | "transition"> {
		const { clips, transitions } = this.project.edl;
		const index = clips.findLastIndex((clip) => clip.offsetSec <= this.now);
		const clip = clips[index];
		// Clips follow each other without gaps; rounded times must not open any.
		const isOver =
			index === clips.length - 1 &&
			clip &&
			this.now > clip.offsetSec + clipDuration(clip) + lastMoment;
		if (!clip || isOver) return { clips: [] };

		const previous = clips[index - 1];
		const transition = transitions.find(
			(join) => join.toClipIndex === index && join.fromClipIndex === index - 1,
		);
		if (
			!previous ||
			!transition ||
			this.now >= previous.offsetSec + clipDuration(previous)
		)
			return { clips: [this.clipLayer(clip)] };

		const length = Math.min(
			transition.durationSec,
			previous.offsetSec + clipDuration(previous) - clip.offsetSec,
		);
		return {
			clips: [this.clipLayer(previous), this.clipLayer(clip)],
			transition: {
				shaderSource: transition.shaderSource,
				progress: Math.min(1, (this.now - clip.offsetSec) / length),
				uniforms: transition.uniforms,
			},
		};
	}

	private clipLayer(clip: EdlClip): ClipLayer {
		const played = this.now - clip.offsetSec;
		const sourceSec = clip.isImage
			? played
			: Math.min(
					clip.trimStartSec + sourceOffsetAt(clip, played),
					Math.max(clip.trimStartSec, clip.trimEndSec - lastMoment),
				);
		return {
			clipId: clip.clipId,
			content: this.picture(clip.clipId, clip.path, sourceSec),
			transform: this.transformOf(clip.clipId),
			opacity: this.opacityOf(clip.clipId),
			faceBlur: this.faceBlurOf(clip.clipId, played),
			animations: this.animations(
				(track) =>
					track.targetOverlayId === undefined &&
					track.trackId.startsWith(`${clip.clipId}_anim_`),
			),
		};
	}

	private transformOf(clipId: string): ClipTransform {
		const still = this.project.transforms.get(clipId);
		const track = this.active.find(
			(track): track is CanvasTransformTrack =>
				track.type === "canvas_transform" &&
				track.trackId === `${clipId}_canvas`,
		);
		if (!track) return still ?? fitted;
		const values = this.project.gestureActive ? {} : this.keyframed(track);
		const start = still ?? {
			positionX: track.canvasPosX,
			positionY: track.canvasPosY,
			scale: track.canvasScale,
			rotation: track.canvasRotation,
			mirrored: track.canvasMirrored,
			...cropOf(track),
		};
		return {
			...start,
			positionX: values.canvasPosX ?? start.positionX,
			positionY: values.canvasPosY ?? start.positionY,
			scale: values.canvasScale ?? start.scale,
			rotation: values.canvasRotation ?? start.rotation,
		};
	}

	private opacityOf(clipId: string): number {
		const track = this.active.find(
			(track): track is OpacityTrack =>
				track.type === "opacity" && track.trackId === `${clipId}_opacity`,
		);
		const ofProject = (this.project.tune.opacity ?? 100) / 100;
		return track ? this.percent(track, "opacity") * ofProject : ofProject;
	}

	private faceBlurOf(clipId: string, played: number): FaceBlur | undefined {
		const ofClip = this.project.faceBlur.get(clipId);
		const blur = ofClip ?? this.project.projectFaceBlur;
		if (!blur?.targetFaces?.length || !(blur.blurRadius > 0)) return undefined;
		const time = ofClip ? played : this.now;
		const shown =
			time >= (blur.startTime ?? 0) &&
			time < (blur.endTime ?? Number.POSITIVE_INFINITY);
		return shown ? blur : undefined;
	}

	private animations(belongs: (track: DynamicTrack) => boolean): KernelPass[] {
		return this.active
			.filter((track) => track.type === "dynamic" && belongs(track))
			.map((track) => ({
				kind: "kernel",
				source: (track as DynamicTrack).shaderSource,
				time: this.animationTime(track),
				intensity: 1,
			}));
	}

	/** Each animation brings its item in, takes it out, or lets it leave and return. */
	private animationTime({ trackId, startSec, endSec }: StackTrack): number {
		const fraction = (this.now - startSec) / (endSec - startSec);
		if (trackId.includes("_anim_end_")) return 1 - fraction;
		if (trackId.includes("_anim_combo_")) return Math.abs(1 - 2 * fraction);
		return fraction;
	}

	/** What a filter, adjustment or effect track does to the main picture. */
	private passOf(track: StackTrack): Pass | undefined {
		switch (track.type) {
			case "filter":
				return {
					kind: "lut",
					size: track.lutSize,
					data: track.lutData,
					intensity: this.percent(track, "intensity"),
				};
			case "tune":
			case "color": {
				const values = adjustmentsOf(
					{ ...parsedParams(track), ...this.keyframed(track) },
					this.percent(track, "intensity"),
				);
				return values && { kind: "adjust", values };
			}
			case "dynamic":
				if (track.targetOverlayId !== undefined || isClipAnimation(track))
					return undefined;
				return {
					kind: "kernel",
					source: track.shaderSource,
					time: this.now - track.startSec,
					intensity: this.percent(track, "intensity"),
				};
			default:
				return undefined;
		}
	}

	private trialPass(effect: TrialEffect): Pass | undefined {
		if (effect.lut) return { kind: "lut", ...effect.lut, intensity: 1 };
		// Without its table, a colour filter would turn the picture black.
		const needsTable = /\buLut\b/.test(effect.shaderSource);
		if (!effect.shaderSource || needsTable) return undefined;
		return {
			kind: "kernel",
			source: effect.shaderSource,
			time: this.now,
			intensity: 1,
		};
	}

	private projectTune(): Pass[] {
		const values = adjustmentsOf(this.project.tune, 1);
		return values ? [{ kind: "adjust", values }] : [];
	}

	/** Videos and pictures lie under texts and stickers, each in the stack's order. */
	private overlays(): OverlayLayer[] {
		const media: OverlayLayer[] = [];
		const words: OverlayLayer[] = [];
		for (const track of this.active) {
			if (track.type === "video_overlay") media.push(this.videoOverlay(track));
			else if (track.type === "text") {
				// Its animation may still be on its way into the project.
				if (track.lottieJsonContent) words.push(this.textOverlay(track));
			} else if (track.type === "sticker") {
				const path = track.resolvedStickerPath || track.mediaOverlayPath;
				if (!path) continue;
				const layers = track.resolvedStickerPath ? words : media;
				layers.push({
					...this.overlay(track, track.overlayId),
					content: this.picture(track.trackId, path, this.now - track.startSec),
					crop: cropOf(track),
				});
			}
		}
		return [...media, ...words, ...this.trialOverlays()];
	}

	private picture(key: string, path: string, sourceSec: number): LayerContent {
		this.pictures.push({ key, path, sourceSec });
		return { kind: "picture", key };
	}

	private videoOverlay(track: VideoOverlayTrack): OverlayLayer {
		return {
			...this.overlay(track, track.overlayId),
			content: this.picture(
				track.trackId,
				track.mediaOverlayPath,
				track.overlayTrimStartSec +
					sourceOffsetAt(track, this.now - track.startSec),
			),
			crop: cropOf(track),
			chromaKey: track.chromaKey,
		};
	}

	private textOverlay(track: TextTrack): OverlayLayer {
		return {
			...this.overlay(track, track.overlayId),
			content: this.text(track),
		};
	}

	private text(track: TextTrack): TextLayer {
		return {
			kind: "text",
			key: track.trackId,
			timeSec: this.now - track.startSec,
			text: {
				animationJson: track.lottieJsonContent,
				words: track.customText,
				fontFamily: track.fontFamily,
				fontPath: track.fontPath,
				fallbackFonts: this.project.fallbackFonts,
				loop: false,
			},
		};
	}

	private overlay(
		track: TextTrack | StickerTrack | VideoOverlayTrack,
		overlayId: string,
	): Omit<OverlayLayer, "content"> {
		const values = this.keyframed(track);
		return {
			id: track.trackId,
			box: {
				posX: values.posX ?? track.posX,
				posY: values.posY ?? track.posY,
				sizeW: values.sizeW ?? track.sizeW,
				sizeH: values.sizeH ?? track.sizeH,
				rotation: values.rotation ?? track.rotation,
			},
			crop: wholePicture,
			opacity: this.percent(track, "opacity"),
			chromaKey: false,
			animations: this.animations(
				(animation) =>
					overlayId !== "" && animation.targetOverlayId === overlayId,
			),
		};
	}

	private trialOverlays(): OverlayLayer[] {
		return this.project.trialOverlays
			.filter(
				(item) =>
					item.startSec < 0 ||
					(item.startSec <= this.now && this.now < item.endSec),
			)
			.map((item) => {
				const timeSec = this.now - Math.max(0, item.startSec);
				return {
					id: item.itemId,
					box: item,
					crop: wholePicture,
					opacity: item.opacity,
					chromaKey: false,
					animations: [],
					content:
						item.type === "image"
							? this.picture(item.itemId, item.path, timeSec)
							: {
									kind: "text",
									key: item.itemId,
									timeSec,
									text: {
										animationJson: item.lottieJson,
										words: item.customText,
										fontFamily: item.fontFamily,
										fontPath: item.fontPath ?? "",
										fallbackFonts: this.project.fallbackFonts,
										loop: item.loop,
									},
								},
				};
			});
	}

	private keyframed(track: Partial<ItemFields>): Record<string, number> {
		return evaluateKeyframes(
			track.keyframes,
			this.now - (track.startSec as number),
		);
	}

	/** A track's value in percent, from its keyframes if it has any, as 0 to 1. */
	private percent(
		track: Partial<ItemFields>,
		property: "opacity" | "intensity",
	): number {
		const value = this.keyframed(track)[property] ?? track[property] ?? 100;
		return Math.min(1, Math.max(0, value / 100));
	}
}

/** The green-screen preview judges the finished picture. */
const isOverEverything = ({ effectId }: TrialEffect) =>
	effectId === "chromakey_preview";

const isClipAnimation = (track: DynamicTrack) =>
	/_anim_(start|end|combo)_/.test(track.trackId);

const cropOf = (fields: CropFields): CropFields => ({
	cropLeft: fields.cropLeft,
	cropTop: fields.cropTop,
	cropRight: fields.cropRight,
	cropBottom: fields.cropBottom,
});

const paramsByJson = new Map<string, Record<string, number>>();

/** Panels send a new text for each step of a slider, so few are remembered. */
function parsedParams(track: { paramsJson: string }): Record<string, number> {
	let params = paramsByJson.get(track.paramsJson);
	if (!params) {
		params = JSON.parse(track.paramsJson) as Record<string, number>;
		if (paramsByJson.size >= 64) paramsByJson.clear();
		paramsByJson.set(track.paramsJson, params);
	}
	return params;
}
