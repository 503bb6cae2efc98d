import type { ProjectState } from "../../../../project/projectDocument.ts";
import type { OverlayPlacement } from "../../../../project/timelineItem.ts";
import { canvasAspect } from "../canvas/clipPlacement.ts";

/** How wide captions are on a video over the film; those of the film have another width. */
export const widthOnOverlay = 0.9;
export const widthOnFilm = 0.8;
const edge = 0.05;

/** At the foot of the film, away from its edges: there captions stand by themselves. */
export const atFoot = (sizeH: number): OverlayPlacement => ({
	posX: (1 - widthOnFilm) / 2,
	posY: 1 - sizeH - edge,
	sizeW: widthOnFilm,
	sizeH,
	rotation: 0,
});

const rounding = 0.001;

/** Whether captions in a box stand there by themselves: the user has not moved them. */
export function isAtFoot(box: OverlayPlacement): boolean {
	const foot = atFoot(box.sizeH);
	const sides = Object.keys(foot) as (keyof OverlayPlacement)[];
	return sides.every((side) => Math.abs(foot[side] - box[side]) < rounding);
}

/** What tells how boxes turn. */
export type Canvas = Pick<ProjectState, "canvasWidth" | "canvasHeight">;

/** At the foot of a video that lies over the film, in the shape that captions have. */
export function captionsOn(
	overlay: OverlayPlacement,
	/** Height by width, in fractions of the canvas. */
	shape: number,
	canvas: Canvas,
): OverlayPlacement {
	const { posX, posY, sizeW, sizeH, rotation } = overlay;
	const width = sizeW * widthOnOverlay;
	const height = width * shape;
	const upright = {
		posX: posX + (sizeW - width) / 2,
		posY: posY + sizeH - height * 1.1,
		sizeW: width,
		sizeH: height,
		rotation: 0,
	};
	return turnedAround(overlay, upright, rotation, canvas);
}

interface Place {
	box: OverlayPlacement;
	canvas: Canvas;
}

/** Captions that stood on a video in one place, once it lies in another one. */
export function carriedAlong(
	captions: OverlayPlacement,
	from: Place,
	to: Place,
): OverlayPlacement {
	if (from.box === to.box) return captions;
	const { rotation } = from.box;
	const box = turnedAround(from.box, captions, -rotation, from.canvas);
	const grown = to.box.sizeW / from.box.sizeW;
	const flatter = aspectOf(to.canvas) / aspectOf(from.canvas);
	const sizeH = box.sizeH * grown * flatter;
	// At the foot of a video that is lower now, they still stand in it.
	const free = from.box.sizeH - box.sizeH;
	const above = free > 0 ? (box.posY - from.box.posY) / free : 0.5;
	const upright = {
		posX: to.box.posX + (box.posX - from.box.posX) * grown,
		posY: to.box.posY + above * (to.box.sizeH - sizeH),
		sizeW: box.sizeW * grown,
		sizeH,
		rotation: box.rotation,
	};
	return turnedAround(to.box, upright, to.box.rotation, to.canvas);
}

/** Of a film that nobody has measured yet, only upright boxes are known. */
const aspectOf = (canvas: Canvas) => canvasAspect(canvas) || 1;

export const middleOf = ({ posX, posY, sizeW, sizeH }: OverlayPlacement) =>
	[posX + sizeW / 2, posY + sizeH / 2] as const;

/** A box that turns around the middle of another one, as if it were a part of it. */
export function turnedAround(
	pivot: OverlayPlacement,
	box: OverlayPlacement,
	angle: number,
	canvas: Canvas,
): OverlayPlacement {
	if (!angle) return box;
	const aspect = aspectOf(canvas);
	const [pivotX, pivotY] = middleOf(pivot);
	const [boxX, boxY] = middleOf(box);
	const [x, y] = [(boxX - pivotX) * aspect, boxY - pivotY];
	const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
	return {
		...box,
		posX: pivotX + (x * cos - y * sin) / aspect - box.sizeW / 2,
		posY: pivotY + x * sin + y * cos - box.sizeH / 2,
		rotation: box.rotation + angle,
	};
}
