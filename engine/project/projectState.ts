import type { Edl, EdlClip } from "../protocol/edl.ts";
import type { MediaInfo } from "../protocol/mediaInfo.ts";
import type {
	CanvasTransformTrack,
	ClipTransform,
	StackMutation,
	StackTrack,
} from "../protocol/stack.ts";
import { clipDuration } from "../render/timeMap.ts";
import type {
	EngineProject,
	FaceBlur,
	OverlayChange,
	TrialEffect,
	TrialOverlay,
} from "./engineProject.ts";
import { changeStack } from "./stackMutation.ts";

const noProject: EngineProject = {
	edl: { clips: [], transitions: [] },
	durationSec: 0,
	media: new Map(),
	canvas: { width: 0, height: 0 },
	tracks: [],
	transforms: new Map(),
	gestureActive: false,
	faceBlur: new Map(),
	tune: {},
	trialEffects: [],
	trialOverlays: [],
	fallbackFonts: [],
};

/**
 * The open project and every change to it. While one clip is isolated, a project of
 * that clip alone is shown, and changes by clip index go to it.
 */
export class ProjectState {
	#whole = noProject;
	#alone?: { clip: EdlClip; project: EngineProject };
	#totalDurationSec = 0;
	/** Overlays that an open tool hides for the moment, by item id. */
	#hidden: ReadonlySet<string> = new Set();

	/** What is seen and heard now. */
	get shown(): EngineProject {
		const project = this.#alone?.project ?? this.#whole;
		if (!this.#hidden.size) return project;
		const tracks = project.tracks.filter(
			(track) => !this.#hidden.has(overlayIdOf(track)),
		);
		return { ...project, tracks };
	}

	/** What an export saves. */
	get whole(): EngineProject {
		return this.#whole;
	}

	open(edl: Edl): void {
		this.#alone = undefined;
		this.#whole = {
			...this.#whole,
			edl,
			durationSec: this.#durationOf(edl),
		};
	}

	/** Shows one file and nothing else. */
	openFile(path: string, info: MediaInfo): void {
		this.close();
		const duration = info.duration || photoSec;
		this.#whole = {
			...this.#whole,
			edl: {
				transitions: [],
				clips: [
					{
						clipId: path,
						path,
						...(info.kind === "image" && { isImage: true }),
						trimStartSec: 0,
						trimEndSec: duration,
						offsetSec: 0,
						speedFactor: 1,
						audioVolume: 100,
					},
				],
			},
			durationSec: duration,
			media: new Map([[path, info]]),
			canvas: { width: info.width, height: info.height },
		};
	}

	close(): void {
		this.#alone = undefined;
		const { fallbackFonts } = this.#whole;
		this.#whole = { ...noProject, fallbackFonts };
		this.#hidden = new Set();
		this.#totalDurationSec = 0;
	}

	/** Returns the shown time that keeps the picture in place. */
	isolate(index: number, timeSec: number): number {
		const clip = this.#whole.edl.clips[index];
		if (!clip) return timeSec;
		const { width, height } = this.#whole.media.get(clip.path) ?? {
			...this.#whole.canvas,
		};
		const durationSec = clipDuration(clip);
		this.#alone = {
			clip,
			project: {
				...this.#whole,
				edl: { clips: [{ ...clip, offsetSec: 0 }], transitions: [] },
				durationSec,
				canvas: { width, height },
				tracks: [],
				transforms: new Map(),
			},
		};
		return clamp(timeSec - clip.offsetSec, durationSec);
	}

	/** Returns the shown time that keeps the picture in place. */
	restoreComposite(timeSec: number): number {
		const clip = this.#alone?.clip;
		this.#alone = undefined;
		return clip ? clip.offsetSec + timeSec : timeSec;
	}

	/** The files of the project. */
	get paths(): Set<string> {
		const { edl, tracks } = this.#whole;
		const paths = new Set(edl.clips.map((clip) => clip.path));
		for (const track of tracks) {
			if (track.type === "video_overlay") paths.add(track.mediaOverlayPath);
			if (track.type === "audio") paths.add(track.audioFilePath);
			if (track.type === "sticker")
				paths.add(track.resolvedStickerPath).add(track.mediaOverlayPath);
		}
		return paths;
	}

	/** The clip under a shown time, or -1. */
	clipIndexAt(timeSec: number): number {
		return this.shown.edl.clips.findLastIndex(
			(clip) =>
				clip.offsetSec <= timeSec &&
				timeSec <= clip.offsetSec + clipDuration(clip),
		);
	}

	setMedia(media: ReadonlyMap<string, MediaInfo>): void {
		this.#changeAll({ media });
	}

	setTotalDuration(seconds: number): void {
		this.#totalDurationSec = seconds;
		const durationSec = this.#durationOf(this.#whole.edl);
		this.#whole = { ...this.#whole, durationSec };
	}

	setCanvasSize(width: number, height: number): void {
		this.#change({ canvas: { width, height } });
	}

	changeStack(change: StackMutation): void {
		const tracks = changeStack(this.#whole.tracks, change);
		// A clip that has no placement of its own any more fills the canvas again.
		const transforms = new Map<string, ClipTransform>();
		for (const track of tracks)
			if (track.type === "canvas_transform")
				transforms.set(
					track.trackId.replace(/_canvas$/, ""),
					transformOf(track),
				);
		this.#whole = { ...this.#whole, tracks, transforms };
	}

	setClipTransform(index: number, transform: ClipTransform): void {
		const { edl, transforms } = this.shown;
		const clipId = edl.clips[index]?.clipId;
		if (clipId === undefined) return;
		this.#change({ transforms: new Map(transforms).set(clipId, transform) });
	}

	setClipVolume(index: number, audioVolume: number): void {
		const { edl } = this.shown;
		const clips = edl.clips.map((clip, i) =>
			i === index ? { ...clip, audioVolume } : clip,
		);
		this.#change({ edl: { ...edl, clips } });
	}

	setClipFaceBlur(index: number, blur: FaceBlur | undefined): void {
		const { edl, faceBlur } = this.shown;
		const clipId = edl.clips[index]?.clipId;
		if (clipId === undefined) return;
		const changed = new Map(faceBlur);
		if (blur) changed.set(clipId, blur);
		else changed.delete(clipId);
		this.#change({ faceBlur: changed });
	}

	setFaceBlur(projectFaceBlur: FaceBlur | undefined): void {
		this.#changeAll({ projectFaceBlur });
	}

	/** Fonts outlast the open project. */
	addFallbackFont(path: string): void {
		const { fallbackFonts } = this.#whole;
		if (!fallbackFonts.includes(path))
			this.#changeAll({ fallbackFonts: [...fallbackFonts, path] });
	}

	setTune(tune: Readonly<Record<string, number>>): void {
		this.#changeAll({ tune });
	}

	setGestureActive(gestureActive: boolean): void {
		this.#changeAll({ gestureActive });
	}

	setEffect(effect: TrialEffect): void {
		this.removeEffect(effect.effectId);
		this.#changeAll({ trialEffects: [...this.shown.trialEffects, effect] });
	}

	setEffectLut(effectId: string, lut: TrialEffect["lut"]): void {
		this.#changeAll({
			trialEffects: this.shown.trialEffects.map((effect) =>
				effect.effectId === effectId ? { ...effect, lut } : effect,
			),
		});
	}

	removeEffect(effectId: string): void {
		this.#changeAll({
			trialEffects: this.shown.trialEffects.filter(
				(effect) => effect.effectId !== effectId,
			),
		});
	}

	clearEffects(): void {
		this.#changeAll({ trialEffects: [] });
	}

	setOverlay(overlay: TrialOverlay): void {
		this.removeOverlay(overlay.itemId);
		this.#changeAll({ trialOverlays: [...this.shown.trialOverlays, overlay] });
	}

	/** Moves, hides or shows an overlay on trial, or one of the stack. */
	changeOverlay(change: OverlayChange): void {
		const { itemId, opacity, ...box } = change;
		const { trialOverlays } = this.shown;
		if (trialOverlays.some((overlay) => overlay.itemId === itemId)) {
			this.#changeAll({
				trialOverlays: trialOverlays.map((overlay) =>
					overlay.itemId === itemId ? { ...overlay, ...change } : overlay,
				),
			});
			return;
		}
		if (opacity !== undefined) {
			const hidden = new Set(this.#hidden);
			if (opacity > 0) hidden.delete(itemId);
			else hidden.add(itemId);
			this.#hidden = hidden;
		}
		const tracks = this.#whole.tracks.map((track) =>
			overlayIdOf(track) === itemId ? { ...track, ...box } : track,
		);
		this.#whole = { ...this.#whole, tracks };
	}

	removeOverlay(itemId: string): void {
		this.#changeAll({
			trialOverlays: this.shown.trialOverlays.filter(
				(overlay) => overlay.itemId !== itemId,
			),
		});
	}

	clearOverlays(): void {
		this.#changeAll({ trialOverlays: [] });
	}

	/** Changes what is shown now. */
	#change(changes: Partial<EngineProject>): void {
		if (this.#alone)
			this.#alone.project = { ...this.#alone.project, ...changes };
		else this.#whole = { ...this.#whole, ...changes };
	}

	/** Changes the project, and the isolated clip as well. */
	#changeAll(changes: Partial<EngineProject>): void {
		this.#whole = { ...this.#whole, ...changes };
		if (this.#alone)
			this.#alone.project = { ...this.#alone.project, ...changes };
	}

	#durationOf(edl: Edl): number {
		const last = edl.clips.at(-1);
		return Math.max(
			last ? last.offsetSec + clipDuration(last) : 0,
			edl.totalDurationSec ?? 0,
			this.#totalDurationSec,
		);
	}
}

/** The item whose box on the canvas this track fills; empty for other tracks. */
function overlayIdOf(track: StackTrack): string {
	return track.type === "text" ||
		track.type === "sticker" ||
		track.type === "video_overlay"
		? track.overlayId || track.trackId
		: "";
}

/** How long a photo that is opened by itself is shown. */
const photoSec = 3;

function transformOf(track: CanvasTransformTrack): ClipTransform {
	const { cropLeft, cropTop, cropRight, cropBottom } = track;
	return {
		positionX: track.canvasPosX,
		positionY: track.canvasPosY,
		scale: track.canvasScale,
		rotation: track.canvasRotation,
		mirrored: track.canvasMirrored,
		cropLeft,
		cropTop,
		cropRight,
		cropBottom,
	};
}

function clamp(timeSec: number, durationSec: number): number {
	return Math.min(Math.max(0, timeSec), durationSec);
}
