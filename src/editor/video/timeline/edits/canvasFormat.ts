import {
	fitToPixelBudget,
	processingPixelBudget,
} from "../../../../project/clips/videoInfo.ts";
import type { ProjectState } from "../../../../project/projectDocument.ts";
import type {
	OverlayPlacement,
	TimelineItem,
} from "../../../../project/timelineItem.ts";
import { liesOnSide } from "../canvas/clipPlacement.ts";
import { fillingAsBefore } from "../canvas/turnedClip.ts";
import { atFoot, isAtFoot } from "../captions/captionsPlace.ts";
import { overlayHeardIn } from "../captions/overlayVoice.ts";
import { changeBox } from "../keyframes/changeBox.ts";

/** Width by height of the films that people make; none stands for that of the first clip as it lies. */
export const videoFormats = {
	original: undefined,
	oneOne: 1,
	fourFive: 4 / 5,
	nineSixteen: 9 / 16,
	sixteenNine: 16 / 9,
	fourThree: 4 / 3,
	threeTwo: 3 / 2,
} as const;

export type VideoFormat = keyof typeof videoFormats;

export const evenPixels = (pixels: number) =>
	Math.max(2, 2 * Math.round(pixels / 2));

/** The format that a canvas has, if it is one of these. */
export function formatOf(project: ProjectState): VideoFormat | undefined {
	const { canvasWidth = 0, canvasHeight = 0 } = project;
	const isSame = (ratio: number | undefined) =>
		ratio !== undefined && Math.abs(canvasWidth / canvasHeight - ratio) < 0.005;
	if (isSame(ratioOf(project, "original"))) return "original";
	return (Object.keys(videoFormats) as VideoFormat[]).find((format) =>
		isSame(videoFormats[format]),
	);
}

function ratioOf(
	{ videoClips: [first] }: ProjectState,
	format: VideoFormat,
): number | undefined {
	if (format !== "original") return videoFormats[format];
	const { sourceWidth = 0, sourceHeight = 0, canvasTransform } = first ?? {};
	if (!(sourceWidth > 0 && sourceHeight > 0)) return undefined;
	return liesOnSide(canvasTransform?.rotation ?? 0)
		? sourceHeight / sourceWidth
		: sourceWidth / sourceHeight;
}

/**
 * Another format for the whole film. The short side stays, so that trying one format
 * after the other loses nothing; what lies over the film keeps its shape and its middle.
 */
export function withFormat(
	project: ProjectState,
	format: VideoFormat,
): ProjectState {
	const { canvasWidth, canvasHeight } = project;
	const ratio = ratioOf(project, format);
	if (!canvasWidth || !canvasHeight || !ratio) return project;
	const short = Math.min(canvasWidth, canvasHeight);
	return withCanvas(
		project,
		evenPixels(ratio >= 1 ? short * ratio : short),
		evenPixels(ratio >= 1 ? short : short / ratio),
	);
}

/** More of a photo would only make the film heavy. */
const sharpSide = 1080;

/**
 * A film that began with a small video becomes as large as the best one that is added, in its
 * own shape; one that has only photos, as large as it takes for them to be sharp.
 */
export function withRoomFor(
	project: ProjectState,
	clips: readonly TimelineItem[],
): ProjectState {
	const { canvasWidth, canvasHeight } = project;
	if (!canvasWidth || !canvasHeight) return project;
	const ratio = canvasWidth / canvasHeight;
	const hasOnlyPhotos = project.videoClips.every(({ isImage }) => isImage);
	const sizes = clips
		.filter(({ isImage }) => hasOnlyPhotos || !isImage)
		.map(({ sourceWidth = 0, sourceHeight = 0, isImage }) => {
			const side = Math.min(sourceWidth, sourceHeight);
			const short = isImage ? Math.min(side, sharpSide) : side;
			// Not a pixel of a video that has the film's shape gets lost.
			return !isImage &&
				Math.abs(sourceWidth / sourceHeight / ratio - 1) < 0.005
				? { width: sourceWidth, height: sourceHeight }
				: {
						width: Math.max(short, short * ratio),
						height: Math.max(short, short / ratio),
					};
		});
	const largest = sizes.reduce((a, b) => (b.height > a.height ? b : a), {
		width: canvasWidth,
		height: canvasHeight,
	});
	const { width, height } = fitToPixelBudget(largest, processingPixelBudget());
	return height > canvasHeight
		? withCanvas(project, evenPixels(width), evenPixels(height))
		: project;
}

/**
 * A clip has come back with more pixels: the film grows with it, as far as it was no larger than
 * that clip.
 */
export function withRoomForMore(
	project: ProjectState,
	before: TimelineItem,
	now: TimelineItem,
): ProjectState {
	const { canvasWidth, canvasHeight } = project;
	const { canvasHeight: room = 0 } = withRoomFor(project, [now]);
	if (!canvasWidth || !canvasHeight) return project;
	const scale = Math.min(
		room / canvasHeight,
		now.sourceWidth / before.sourceWidth,
		now.sourceHeight / before.sourceHeight,
	);
	return scale > 1.01
		? withCanvas(
				project,
				evenPixels(canvasWidth * scale),
				evenPixels(canvasHeight * scale),
			)
		: project;
}

/** Another size of the canvas, in pixels. */
export function withCanvas(
	project: ProjectState,
	width: number,
	height: number,
): ProjectState {
	const { canvasWidth, canvasHeight } = project;
	if (!canvasWidth || !canvasHeight) return project;
	const [before, now] = [canvasWidth / canvasHeight, width / height];
	const sized = { ...project, canvasWidth: width, canvasHeight: height };
	if (Math.abs(now / before - 1) < 0.001) return sized;
	const refit = (item: TimelineItem) =>
		changeBox(item, (box) => stretched(box, now / before));
	return {
		...sized,
		videoClips: project.videoClips.map((clip) =>
			fillingAsBefore(clip, clip, before, now),
		),
		textClips: project.textClips.map((item) =>
			// They go along with their video (see `followOverlays`).
			overlayHeardIn(item, project) ? item : refit(item),
		),
		videoOverlayClips: project.videoOverlayClips.map(refit),
	};
}

/**
 * The canvas became flatter by `stretch`: the box takes more of its height. What stands at the foot
 * of the film still does.
 */
function stretched(box: OverlayPlacement, stretch: number): OverlayPlacement {
	const sizeH = box.sizeH * stretch;
	return isAtFoot(box)
		? atFoot(sizeH)
		: { ...box, posY: box.posY + (box.sizeH - sizeH) / 2, sizeH };
}
