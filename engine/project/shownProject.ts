import { pictureValues, valuesOf } from "../../protocol/itemValues.ts";
import type { Edl, EdlClip } from "../protocol/edl.ts";
import type { FaceBlur } from "../protocol/faceBlur.ts";
import type { MediaInfo } from "../protocol/mediaInfo.ts";
import type { StackMutation, StackTrack } from "../protocol/stack.ts";
import { isOnSide, type Standing, upright } from "../protocol/standing.ts";
import { type Size, wholePicture } from "../render/placement.ts";
import { clipDuration } from "../render/timeMap.ts";
import { type Steadying, steadyViews } from "../steady/steadyViews.ts";
import { type EngineProject, emptyEngineProject } from "./engineProject.ts";
import { changeStack } from "./stackMutation.ts";

/**
 * The open project and every change to it. While one clip is isolated, a project of
 * that clip alone is shown, and changes of the volume by clip index go to it.
 */
export class ShownProject {
	#whole = emptyEngineProject;
	#alone?: { clip: EdlClip; standing: Standing; project: EngineProject };
	/** What the clip that is shown alone is drawn with. */
	#style: readonly StackTrack[] = [];
	#totalDurationSec = 0;

	/** What is seen and heard now. */
	get shown(): EngineProject {
		return this.#alone?.project ?? this.#whole;
	}

	/** What an export saves. */
	get whole(): EngineProject {
		return this.#whole;
	}

	/** An isolated clip stays so, as the new list has it. */
	open(edl: Edl): void {
		const alone = this.#alone;
		this.#alone = undefined;
		this.#whole = {
			...this.#whole,
			edl,
			durationSec: this.#durationOf(edl),
		};
		if (!alone) return;
		const { clip, standing } = alone;
		const index = edl.clips.findIndex(({ clipId }) => clipId === clip.clipId);
		if (index >= 0) this.isolate(index, 0, standing);
	}

	close(): void {
		this.#alone = undefined;
		const { fallbackFonts } = this.#whole;
		this.#whole = { ...emptyEngineProject, fallbackFonts };
		this.#totalDurationSec = 0;
	}

	/** Whether one clip is shown alone, on a canvas of the size that it has there. */
	get isAlone(): boolean {
		return this.#alone !== undefined;
	}

	/** Shows a clip alone, as it stands; returns the shown time that keeps the picture in place. */
	isolate(index: number, timeSec: number, standing = upright): number {
		const clip = this.#whole.edl.clips[index];
		if (!clip) return timeSec;
		const size = this.#whole.media.get(clip.path) ?? this.#whole.canvas;
		const durationSec = clipDuration(clip);
		this.#alone = {
			clip,
			standing,
			project: {
				...this.#whole,
				edl: { clips: [{ ...clip, offsetSec: 0 }], transitions: [] },
				durationSec,
				canvas: sizeOnCanvas(size, standing),
				tracks: [placeAlone(clip, size, standing), ...this.#style],
			},
		};
		return clamp(timeSec - clip.offsetSec, durationSec);
	}

	/** Returns the shown time that keeps the picture in place. */
	restoreComposite(timeSec: number): number {
		const clip = this.#alone?.clip;
		this.#alone = undefined;
		this.#style = [];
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

	/** True when what is shown now has another size. */
	setMedia(media: ReadonlyMap<string, MediaInfo>): boolean {
		this.#changeAll({ media });
		if (!this.#alone) return false;
		// The clip that is shown alone may have got other media, not measured until now.
		const { clip, standing, project } = this.#alone;
		const { canvas } = project;
		const size = media.get(clip.path);
		if (!size) return false;
		const { width, height } = sizeOnCanvas(size, standing);
		if (width === canvas.width && height === canvas.height) return false;
		this.#alone.project = {
			...project,
			canvas: { width, height },
			tracks: [placeAlone(clip, size, standing), ...this.#style],
		};
		return true;
	}

	setTotalDuration(seconds: number): void {
		this.#totalDurationSec = seconds;
		const durationSec = this.#durationOf(this.#whole.edl);
		this.#whole = { ...this.#whole, durationSec };
	}

	setCanvasSize(width: number, height: number): void {
		this.#whole = { ...this.#whole, canvas: { width, height } };
	}

	changeStack(change: StackMutation): void {
		const tracks = changeStack(this.#whole.tracks, change);
		this.#whole = { ...this.#whole, tracks };
	}

	setClipVolume(index: number, audioVolume: number): void {
		const { edl } = this.shown;
		const clips = edl.clips.map((clip, i) =>
			i === index ? { ...clip, audioVolume } : clip,
		);
		this.#change({ edl: { ...edl, clips } });
	}

	setClipFaceBlur(index: number, blur: FaceBlur | undefined): void {
		const { edl, faceBlur } = this.#whole;
		const clipId = edl.clips[index]?.clipId;
		if (clipId === undefined) return;
		const changed = new Map(faceBlur);
		if (blur) changed.set(clipId, blur);
		else changed.delete(clipId);
		this.#changeAll({ faceBlur: changed });
	}

	/** Lets the film at a path stand still, wherever it is shown; or as it was filmed. */
	setSteadying(path: string, steadying: Steadying | undefined): void {
		const steady = new Map(this.#whole.steady);
		if (steadying) steady.set(path, steadyViews(steadying));
		else steady.delete(path);
		this.#changeAll({ steady });
	}

	/** Draws the clip that is shown alone with a shader, or as it is. */
	styleAlone(shaderSource?: string): void {
		this.#style = shaderSource
			? [
					{
						trackId: "style",
						type: "dynamic",
						startSec: 0,
						endSec: Number.MAX_SAFE_INTEGER,
						...valuesOf(pictureValues),
						intensity: 100,
						shaderSource,
					},
				]
			: [];
		if (!this.#alone) return;
		const { project } = this.#alone;
		const place = project.tracks.filter(({ trackId }) => trackId === aloneId);
		this.#alone.project = { ...project, tracks: [...place, ...this.#style] };
	}

	/** For characters that a text's own font lacks. They outlast the open project. */
	setFallbackFonts(fallbackFonts: readonly string[]): void {
		this.#changeAll({ fallbackFonts });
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

const aloneId = "alone";

const sizeOnCanvas = ({ width, height }: Size, standing: Standing): Size =>
	isOnSide(standing) ? { width: height, height: width } : { width, height };

/** Fills a canvas that has the size of the clip as it stands. */
function placeAlone(
	{ clipId }: EdlClip,
	{ width, height }: Size,
	standing: Standing,
): StackTrack {
	return {
		trackId: aloneId,
		type: "canvas_transform",
		startSec: 0,
		endSec: Number.MAX_SAFE_INTEGER,
		intensity: 100,
		opacity: 100,
		clipId,
		canvasPosX: 0,
		canvasPosY: 0,
		// It would be fitted inside before it is turned.
		canvasScale: isOnSide(standing)
			? Math.max(width / height, height / width)
			: 1,
		canvasRotation: (standing.turns * Math.PI) / 2,
		canvasMirrored: standing.isMirrored,
		...wholePicture,
	};
}

function clamp(timeSec: number, durationSec: number): number {
	return Math.min(Math.max(0, timeSec), durationSec);
}
