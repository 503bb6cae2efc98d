import type {
	BoxFields,
	ClipTransform,
	CropFields,
} from "../protocol/stack.ts";
import type { OverlayLayer } from "./framePlan.ts";
import { identity, type Matrix, move, steps, stretch, turn } from "./matrix.ts";

export interface Size {
	width: number;
	height: number;
}

/** Part of a picture in pixels, from its top left corner. */
export interface Area extends Size {
	left: number;
	top: number;
}

// Everything here starts from the unit square as shaders draw it, with y upwards.
const downwards: Matrix = [1, 0, 0, 0, -1, 0, 0, 1, 1];

/** From pixels of the target, from its top left corner, to clip space. */
const toClipSpace = (target: Size) =>
	steps(stretch(2 / target.width, -2 / target.height), move(-1, 1));

const sidesOf = (crop: CropFields): Size => ({
	width: Math.max(crop.cropRight - crop.cropLeft, 1e-6),
	height: Math.max(crop.cropBottom - crop.cropTop, 1e-6),
});

/** The largest size of a picture's shape that fits inside an area. */
export function fitInside(picture: Size, area: Size): Size {
	const scale = Math.min(
		area.width / picture.width,
		area.height / picture.height,
	);
	return { width: picture.width * scale, height: picture.height * scale };
}

/** A film's sides are rounded: shapes that differ by no more than this part are the same. */
const sameShape = 0.005;

/** Fitted inside as well, but for a picture of the area's own shape: no edge stays free. */
function fitOrFill(picture: Size, area: Size): Size {
	const fitted = fitInside(picture, area);
	const missing = Math.max(
		area.width / fitted.width,
		area.height / fitted.height,
	);
	const scale = missing - 1 < sameShape ? missing : 1;
	return { width: fitted.width * scale, height: fitted.height * scale };
}

/** The size of a picture when its longer side is at most so long. */
export function sizeWithin({ width, height }: Size, longest: number): Size {
	const scale = Math.min(1, longest / Math.max(width, height));
	return {
		width: Math.max(1, Math.round(width * scale)),
		height: Math.max(1, Math.round(height * scale)),
	};
}

/**
 * Where a clip of the main track stands on the target: its cropped picture fitted
 * inside, mirrored, scaled, turned and then moved from the centre.
 */
export function placeClip(
	picture: Size,
	transform: ClipTransform,
	target: Size,
): Matrix {
	const sides = sidesOf(transform);
	const fitted = fitOrFill(
		{
			width: picture.width * sides.width,
			height: picture.height * sides.height,
		},
		target,
	);
	return steps(
		downwards,
		move(-0.5, -0.5),
		stretch(
			fitted.width * transform.scale * (transform.mirrored ? -1 : 1),
			fitted.height * transform.scale,
		),
		turn(transform.rotation),
		move(
			target.width * (0.5 + transform.positionX),
			target.height * (0.5 + transform.positionY),
		),
		toClipSpace(target),
	);
}

/** Where an overlay stands: fitted inside its box, which turns about its centre. */
export function placeOverlay(
	picture: Size,
	crop: CropFields,
	box: BoxFields,
	target: Size,
): Matrix {
	const sides = sidesOf(crop);
	const fitted = fitInside(
		{
			width: picture.width * sides.width,
			height: picture.height * sides.height,
		},
		{ width: box.sizeW * target.width, height: box.sizeH * target.height },
	);
	return steps(
		downwards,
		move(-0.5, -0.5),
		stretch(fitted.width, fitted.height),
		turn(box.rotation),
		move(
			(box.posX + box.sizeW / 2) * target.width,
			(box.posY + box.sizeH / 2) * target.height,
		),
		toClipSpace(target),
	);
}

/**
 * What part of a picture's stored pixels, top row first, the unit square shows. `view`
 * leads from the places in the whole picture to those that are seen there.
 */
export function sourceArea(
	crop: CropFields,
	rotation = 0,
	flipped = false,
	view = identity,
): Matrix {
	const sides = sidesOf(crop);
	return steps(
		downwards,
		stretch(sides.width, sides.height),
		move(crop.cropLeft, crop.cropTop),
		view,
		move(-0.5, -0.5),
		stretch(flipped ? -1 : 1, 1),
		turn((-rotation * Math.PI) / 180),
		move(0.5, 0.5),
	);
}

export const cropOf = (fields: CropFields): CropFields => ({
	cropLeft: fields.cropLeft,
	cropTop: fields.cropTop,
	cropRight: fields.cropRight,
	cropBottom: fields.cropBottom,
});

/** How many pixels of a target a placed picture measures along its own sides. */
export function pixelsAcross(place: Matrix, target: Size): Size {
	const [a = 0, b = 0, , c = 0, d = 0] = place;
	const { width, height } = target;
	return {
		width: Math.hypot((a * width) / 2, (b * height) / 2),
		height: Math.hypot((c * width) / 2, (d * height) / 2),
	};
}

/** Whether a placed picture's sides run along the pixels, so that they need no care. */
export const isUpright = ([a = 0, b = 0, , c = 0, d = 0]: Matrix): boolean =>
	Math.abs(b) + Math.abs(c) < 1e-6 || Math.abs(a) + Math.abs(d) < 1e-6;

export const wholePicture: CropFields = {
	cropLeft: 0,
	cropTop: 0,
	cropRight: 1,
	cropBottom: 1,
};

/** The even pixels that hold all overlays; undefined without any. */
export function overlayBounds(
	overlays: readonly OverlayLayer[],
	target: Size,
): Area | undefined {
	const xs: number[] = [];
	const ys: number[] = [];
	for (const { box, look } of overlays) {
		// Animations have room around the box.
		const reach = look.animations.length ? 1 : 0.5;
		const width = box.sizeW * target.width * reach;
		const height = box.sizeH * target.height * reach;
		const cos = Math.abs(Math.cos(box.rotation));
		const sin = Math.abs(Math.sin(box.rotation));
		const x = (box.posX + box.sizeW / 2) * target.width;
		const y = (box.posY + box.sizeH / 2) * target.height;
		xs.push(x - width * cos - height * sin, x + width * cos + height * sin);
		ys.push(y - width * sin - height * cos, y + width * sin + height * cos);
	}
	const even = (value: number, most: number) =>
		Math.min(Math.max(0, value), most / 2) * 2;
	const left = even(Math.floor(Math.min(...xs) / 2), target.width);
	const top = even(Math.floor(Math.min(...ys) / 2), target.height);
	const width = even(Math.ceil(Math.max(...xs) / 2), target.width) - left;
	const height = even(Math.ceil(Math.max(...ys) / 2), target.height) - top;
	return width > 0 && height > 0 ? { left, top, width, height } : undefined;
}
