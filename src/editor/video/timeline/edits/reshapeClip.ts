import {
	changeItem,
	findItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import type {
	Keyframes,
	TimelineItem,
} from "../../../../project/timelineItem.ts";
import type { CropArea } from "../../../crop/cropArea.ts";
import { evenPixels, withCanvas } from "../canvasFormat.ts";
import { fitVideoOverlayBox } from "./replaceMedia.ts";

/** Width by height of what is left of a clip. */
const aspectOf = (
	{
		sourceWidth = 0,
		sourceHeight = 0,
	}: { sourceWidth?: number; sourceHeight?: number },
	{ left, top, right, bottom }: CropArea,
) =>
	sourceWidth > 0 && sourceHeight > 0
		? ((right - left) * sourceWidth) / ((bottom - top) * sourceHeight)
		: 0;

/**
 * Leaves a part of a clip. A film that has the shape of its only clip follows it; any
 * other film keeps its format, and the clip is fitted into it.
 */
export function cropClip(
	project: ProjectState,
	clipId: string,
	area: CropArea,
): ProjectState {
	const found = findItem(project, clipId);
	if (!found) return project;
	const { left, top, right, bottom } = area;
	const cropped = changeItem(project, clipId, (clip) => {
		const canvasTransform = {
			...clip.canvasTransform,
			cropLeft: left,
			cropTop: top,
			cropRight: right,
			cropBottom: bottom,
		};
		const changed = { ...clip, canvasTransform };
		return found.track === "videoOverlayClips"
			? fitCroppedOverlay(changed, project)
			: changed;
	});
	const { canvasWidth = 0, canvasHeight = 0 } = project;
	const { cropLeft, cropTop, cropRight, cropBottom, rotation } =
		found.item.canvasTransform;
	const before = aspectOf(found.item, {
		left: cropLeft,
		top: cropTop,
		right: cropRight,
		bottom: cropBottom,
	});
	const after = aspectOf(found.item, area);
	const isOnly =
		found.track === "videoClips" && project.videoClips.length === 1;
	const isItsShape = Math.abs(canvasWidth / canvasHeight - before) < 0.02;
	if (!isOnly || !isItsShape || !after || rotation) return cropped;
	const { sourceWidth, sourceHeight } = found.item;
	// As many pixels as are left of the source, as far as the canvas had them.
	const scale = canvasWidth / ((cropRight - cropLeft) * sourceWidth);
	return withCanvas(
		cropped,
		evenPixels((right - left) * sourceWidth * scale),
		evenPixels((bottom - top) * sourceHeight * scale),
	);
}

/** What is left of an overlay stays in the same middle, as wide as before if that fits. */
function fitCroppedOverlay(
	overlay: TimelineItem,
	canvas: ProjectState,
): TimelineItem {
	const { box } = fitVideoOverlayBox(overlay, canvas);
	const scale = Math.min(1, 1 / box.sizeH);
	const [sizeW, sizeH] = [box.sizeW * scale, box.sizeH * scale];
	const posX = box.posX + (overlay.box.sizeW - sizeW) / 2;
	const posY = box.posY + (overlay.box.sizeH - sizeH) / 2;
	return { ...overlay, box: { ...box, posX, posY, sizeW, sizeH } };
}

/** Turns a clip by degrees and fits it into the canvas again. */
export function turnClip(
	project: ProjectState,
	clipId: string,
	degrees: number,
): ProjectState {
	const { canvasWidth = 0, canvasHeight = 0 } = project;
	return changeItem(project, clipId, (clip) => {
		const { canvasTransform } = clip;
		const { cropLeft, cropTop, cropRight, cropBottom } = canvasTransform;
		const way = (degrees * Math.PI) / 180;
		const rotation = canvasTransform.rotation + way;
		const aspect = aspectOf(clip, {
			left: cropLeft,
			top: cropTop,
			right: cropRight,
			bottom: cropBottom,
		});
		const scale = aspect
			? fittingScale(aspect, canvasWidth / canvasHeight, rotation)
			: 1;
		const factor = scale / canvasTransform.scale;
		return {
			...clip,
			canvasTransform: { ...canvasTransform, rotation, scale },
			keyframes: {
				...clip.keyframes,
				...moved(clip, "canvasRotation", (angle) => angle + way),
				...moved(clip, "canvasScale", (size) => size * factor),
			},
		};
	});
}

/** An animated value changes at all of its keyframes. */
function moved(
	{ keyframes }: TimelineItem,
	property: string,
	change: (value: number) => number,
): Keyframes {
	const points = keyframes[property];
	return points
		? { [property]: points.map((point) => ({ ...point, v: change(point.v) })) }
		: {};
}

/** How much larger a turned clip may be than one that stands upright in the canvas. */
function fittingScale(
	aspect: number,
	canvas: number,
	rotation: number,
): number {
	const width = Math.min(canvas, aspect);
	const height = width / aspect;
	const cos = Math.abs(Math.cos(rotation));
	const sin = Math.abs(Math.sin(rotation));
	return Math.min(
		canvas / (width * cos + height * sin),
		1 / (width * sin + height * cos),
	);
}

/** Shows a clip as in a mirror, left for right, however it is turned. */
export function mirrorClip(
	project: ProjectState,
	clipId: string,
): ProjectState {
	return changeItem(project, clipId, (clip) => ({
		...clip,
		canvasTransform: {
			...clip.canvasTransform,
			mirrored: !clip.canvasTransform.mirrored,
			rotation: -clip.canvasTransform.rotation,
		},
		keyframes: {
			...clip.keyframes,
			...moved(clip, "canvasRotation", (angle) => -angle),
		},
	}));
}
