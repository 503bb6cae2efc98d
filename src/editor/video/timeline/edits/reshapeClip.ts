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
import { canvasAspect, croppedSourceAspect } from "../canvas/clipPlacement.ts";
import { fillingAsBefore, fittingScale } from "../canvas/turnedClip.ts";
import { changeBox } from "../keyframes/changeBox.ts";
import { evenPixels, withCanvas } from "./canvasFormat.ts";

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
	const { item, track } = found;
	const before = item.canvasTransform;
	const canvasTransform = {
		...before,
		cropLeft: left,
		cropTop: top,
		cropRight: right,
		cropBottom: bottom,
	};
	const changed = { ...item, canvasTransform };
	const cropped = changeItem(project, clipId, () =>
		track === "videoOverlayClips"
			? fitCroppedOverlay(changed, project)
			: fillingAsBefore(item, changed, canvasAspect(project)),
	);
	const { canvasWidth = 0 } = project;
	const isOnly = track === "videoClips" && project.videoClips.length === 1;
	const shape = croppedSourceAspect(item);
	const isItsShape = Math.abs(canvasAspect(project) - shape) < 0.02;
	if (!isOnly || !isItsShape || !shape || before.rotation) return cropped;
	const { sourceWidth, sourceHeight } = item;
	// As many pixels as are left of the source, as far as the canvas had them.
	const scale =
		canvasWidth / ((before.cropRight - before.cropLeft) * sourceWidth);
	return withCanvas(
		cropped,
		evenPixels((right - left) * sourceWidth * scale),
		evenPixels((bottom - top) * sourceHeight * scale),
	);
}

/** What is left of an overlay stays in the same middle, as wide as before if that fits. */
const fitCroppedOverlay = (overlay: TimelineItem, canvas: ProjectState) => {
	const shape = croppedSourceAspect(overlay) / canvasAspect(canvas);
	if (!(shape > 0)) return overlay;
	return changeBox(overlay, (box) => {
		const sizeW = Math.min(box.sizeW, shape);
		const sizeH = sizeW / shape;
		const posX = box.posX + (box.sizeW - sizeW) / 2;
		const posY = box.posY + (box.sizeH - sizeH) / 2;
		return { ...box, posX, posY, sizeW, sizeH };
	});
};

/** Turns a clip by degrees and fits it into the canvas again. */
export function turnClip(
	project: ProjectState,
	clipId: string,
	degrees: number,
): ProjectState {
	return changeItem(project, clipId, (clip) => {
		const { canvasTransform } = clip;
		const way = (degrees * Math.PI) / 180;
		const rotation = canvasTransform.rotation + way;
		const scale = fittingScale(
			croppedSourceAspect(clip),
			canvasAspect(project),
			rotation,
		);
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
