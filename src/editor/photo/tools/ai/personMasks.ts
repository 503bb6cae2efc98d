import { drawMask, readMask } from "../../../../../engine/mask/maskPicture.ts";
import { partsOf } from "../../../../../engine/mask/parts/partsOf.ts";
import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import {
	FaceFrame,
	outline,
	type Way,
} from "../../../../../engine/photo/retouch/face/mesh/faceFrame.ts";
import { sizeWithin } from "../../../../../engine/render/placement.ts";
import { modelEngine } from "../../../../native/modelEngine.ts";
import type { JobControl } from "../../../jobs/editorJobs.ts";
import { facesOf } from "../../faces/facesOf.ts";
import { lookAtPhoto } from "../../mask/lookAtPhoto.ts";
import type { PhotoSession } from "../../session/photoSession.ts";

/*
 * Where a model may paint for a tool that changes people, as a canvas over the photo. Unless
 * that is what changes, what makes somebody who they are stays out of it.
 */

type Context = OffscreenCanvasRenderingContext2D;

/** Finer edges than this nobody could draw by hand. */
const longestSide = 1024;

/** The outer edge of the lips, all around. */
const lips = [
	...[61, 146, 91, 181, 84, 17, 314, 405, 321, 375],
	...[291, 409, 270, 269, 267, 0, 37, 39, 40, 185],
];
/** The edge of the face from ear to ear, by the chin. */
const jaw = outline.slice(outline.indexOf(454), outline.indexOf(234) + 1);
/** From one ear over the eyebrows to the other one: hair may fall on what is above. */
const brows = [127, 70, 63, 105, 66, 107, 9, 336, 296, 334, 293, 300, 356];
/** From the viewer's right to the left: no beard grows above. */
const beardLine = [366, 352, 411, 327, 2, 98, 187, 123, 137];
/** A face with the room that it needs to be left as it is. */
const roomOfFace = 1.08;
/** Where there is hair, if somebody has any: above the forehead and beside the ears, in widths of the face … */
const hairPlaces: readonly (readonly [index: number, way: Way])[] = [
	[10, [0, -0.2, 0]],
	[234, [-0.12, -0.12, 0]],
	[454, [0.12, -0.12, 0]],
];
/** … and where there is none: on the nose, and on the neck. */
const bareSkin: typeof hairPlaces = [
	[1, [0, 0, 0]],
	[152, [0, 0.3, 0]],
];
/** Single hairs lie so far beside the others. */
const roomOfHair = 0.05;
/** New clothes may be wider than the old ones by so much, in widths of the face. */
const widerClothes = 0.08;
/** Bows and hats are told from clothes at this size. */
const ornamentSide = 256;
/** A head with its hair reaches so far to each side and above its chin, in sizes of the face. */
const headReach = { aside: 1.05, above: 1.75 };

function paper({ size: { value: size } }: PhotoSession) {
	const { width, height } = sizeWithin(size, longestSide);
	const canvas = new OffscreenCanvas(width, height);
	return { canvas, context: canvas.getContext("2d") as Context };
}

const fill = (context: Context, places: readonly (readonly number[])[]) => {
	context.beginPath();
	for (const [x = 0, y = 0] of places) context.lineTo(x, y);
	context.closePath();
	context.fill();
};

/** The whole head with all of its hair, also such as it doesn't have yet. */
function fillHead(context: Context, frame: FaceFrame, lengths: number): void {
	const [topX, topY] = frame.at(10);
	const [chinX, chinY] = frame.at(152);
	const [downX, downY] = [chinX - topX, chinY - topY];
	const height = Math.hypot(downX, downY);
	context.beginPath();
	context.ellipse(
		topX + downX * (lengths / 2),
		topY + downY * (lengths / 2),
		height * (0.62 + lengths / 2),
		frame.width * (1 + lengths / 8),
		Math.atan2(downY, downX),
		0,
		2 * Math.PI,
	);
	context.fill();
}

/** Fills what a mask covers, and so many pixels around it. */
function fillWider(
	context: Context,
	mask: OffscreenCanvas,
	wider: number,
): void {
	const { width, height } = context.canvas;
	for (let turn = 0; turn < 2 * Math.PI; turn += Math.PI / 6)
		context.drawImage(
			mask,
			Math.cos(turn) * wider,
			Math.sin(turn) * wider,
			width,
			height,
		);
}

/** Takes a shape out of what is there. */
function protect(context: Context, draw: () => void): void {
	context.globalCompositeOperation = "destination-out";
	draw();
	context.globalCompositeOperation = "source-over";
}

/** Somebody's face, a little larger or smaller than it is. */
function fillFace(context: Context, frame: FaceFrame, size: number): void {
	const [x, y] = frame.at(1);
	const places = frame.points(outline);
	fill(
		context,
		places.map(([px, py]) => [x + (px - x) * size, y + (py - y) * size]),
	);
}

/** Where somebody is in the photo, and where all others are. */
async function apart(
	session: PhotoSession,
	{ box }: FoundFace,
	{ onProgress }: Pick<JobControl, "onProgress">,
) {
	const known = await lookAtPhoto(session)(onProgress);
	const faces = await facesOf(session);
	const whose = faces.findIndex(
		(face) => face.box.x === box.x && face.box.y === box.y,
	);
	const { own, others } = await modelEngine.calls.personApart(
		known,
		faces.map((face) => face.box),
		whose,
	);
	return {
		own: drawMask(own),
		/** Leaves them as they are. */
		protectOthers: (context: Context) =>
			protect(context, () => {
				const { canvas } = context;
				context.drawImage(drawMask(others), 0, 0, canvas.width, canvas.height);
				for (const [at, { points }] of faces.entries())
					if (at !== whose)
						fillFace(context, new FaceFrame(points, canvas), roomOfFace);
			}),
	};
}

/** All the hair that somebody has, however long, with a little around it. */
async function fillOwnHair(
	context: Context,
	session: PhotoSession,
	frame: FaceFrame,
): Promise<void> {
	const { width, height } = context.canvas;
	const beside = (index: number, way: Way) => {
		const [x, y] = frame.at(index);
		const [right, down] = frame.way(way);
		return { x: (x + right) / width, y: (y + down) / height };
	};
	const inPhoto = ({ x, y }: { x: number; y: number }) =>
		x > 0 && y > 0 && x < 1 && y < 1;
	const known = await lookAtPhoto(session)(() => {});
	const hair = await modelEngine.calls.hairAt(
		known,
		hairPlaces.map(([index, way]) => beside(index, way)).filter(inPhoto),
		bareSkin.map(([index, way]) => beside(index, way)).filter(inPhoto),
	);
	fillWider(context, drawMask(hair), frame.width * roomOfHair);
}

/** Around a face, but for the face itself and everybody else. */
export async function hairMask(
	session: PhotoSession,
	face: FoundFace,
	control: JobControl,
) {
	const { protectOthers } = await apart(session, face, control);
	const { canvas, context } = paper(session);
	const frame = new FaceFrame(face.points, canvas);
	await fillOwnHair(context, session, frame);
	fillHead(context, frame, 2.2);
	protect(context, () => fill(context, frame.points([...brows, ...jaw])));
	protectOthers(context);
	return canvas;
}

/** Cheeks, chin and upper lip. */
export function beardMask(session: PhotoSession, { points }: FoundFace) {
	const { canvas, context } = paper(session);
	const frame = new FaceFrame(points, canvas);
	const [x, y] = frame.at(2);
	const grown = frame
		.points(jaw)
		.map(([px, py]) => [x + (px - x) * 1.12, y + (py - y) * 1.5]);
	fill(context, [...grown, ...frame.points(beardLine.toReversed())]);
	protect(context, () => fill(context, frame.points(lips)));
	return canvas;
}

/** From ear to ear, and from the brows down to the cheeks. */
export function glassesMask(session: PhotoSession, { points }: FoundFace) {
	const { canvas, context } = paper(session);
	const frame = new FaceFrame(points, canvas);
	const [x, y] = frame.at(168);
	const corner = (across: number, down: number, out: number) => {
		const [right, below] = frame.way([across, down, out]);
		return [x + right, y + below];
	};
	const ends = [
		[-0.6, -0.35],
		[-0.45, 0],
		[0.45, 0],
		[0.6, -0.35],
	] as const;
	for (const [at, [across, out]] of ends.slice(1).entries()) {
		const [before, outBefore] = ends[at] as (typeof ends)[number];
		fill(context, [
			corner(before, -0.2, outBefore),
			corner(across, -0.2, out),
			corner(across, 0.32, out),
			corner(before, 0.32, outBefore),
		]);
	}
	return canvas;
}

/** A face from its forehead to its chin. */
export function faceMask(session: PhotoSession, { points }: FoundFace) {
	const { canvas, context } = paper(session);
	fill(context, new FaceFrame(points, canvas).points(outline));
	return canvas;
}

/** A face with room around it: mouths open, and chins come down. */
export function movingFaceMask(session: PhotoSession, { points }: FoundFace) {
	const { canvas, context } = paper(session);
	fillFace(context, new FaceFrame(points, canvas), 1.15);
	return canvas;
}

/** A face with its hair and neck. */
export async function headMask(
	session: PhotoSession,
	face: FoundFace,
	control: Pick<JobControl, "onProgress">,
) {
	const { protectOthers } = await apart(session, face, control);
	const { canvas, context } = paper(session);
	fillHead(context, new FaceFrame(face.points, canvas), 1);
	protectOthers(context);
	return canvas;
}

/** What is above somebody's chin and near their face: shoulders may be as high. */
function fillAboveChin(context: Context, frame: FaceFrame): void {
	const [topX, topY] = frame.at(10);
	const [chinX, chinY] = frame.at(152);
	const height = Math.hypot(chinX - topX, chinY - topY);
	const { aside, above } = headReach;
	context.save();
	context.translate(chinX, chinY);
	context.rotate(Math.atan2(topX - chinX, chinY - topY));
	context.beginPath();
	context.ellipse(
		0,
		0,
		aside * frame.width,
		above * height,
		0,
		Math.PI,
		2 * Math.PI,
	);
	context.fill();
	context.restore();
}

/** What is left above somebody's chin and doesn't hang together with what they wear below it. */
function fillOrnaments(context: Context, frame: FaceFrame): void {
	const { canvas } = context;
	const size = sizeWithin(canvas, ornamentSide);
	const { alpha } = readMask(canvas, size);
	const shares = Float32Array.from(alpha, (share) => share / 255);
	const [, chinY] = frame.at(152);
	const chin = (chinY / canvas.height) * size.height * size.width;
	const ornaments = new Uint8Array(alpha.length);
	for (const { places } of partsOf({ ...size, shares }, 0.1))
		if (places.every((at) => at < chin))
			for (const at of places) ornaments[at] = 255;
	const mask = drawMask({ ...size, alpha: ornaments });
	// Their edges lie within its pixels.
	for (const [x, y] of [
		[-1, 0],
		[1, 0],
		[0, -1],
		[0, 1],
	] as const) {
		const pixel = canvas.width / size.width;
		context.drawImage(mask, x * pixel, y * pixel, canvas.width, canvas.height);
	}
}

/** What somebody wears, with a little around it; nobody else is touched, and no face. */
export async function clothesMask(
	session: PhotoSession,
	face: FoundFace,
	control: JobControl,
) {
	const { own, protectOthers } = await apart(session, face, control);
	const clothes = paper(session);
	const { canvas, context } = paper(session);
	const frame = new FaceFrame(face.points, canvas);
	const protectHead = (context: Context) =>
		protect(context, () => {
			fillAboveChin(context, frame);
			fillFace(context, frame, roomOfFace);
		});
	clothes.context.drawImage(own, 0, 0, canvas.width, canvas.height);
	protectHead(clothes.context);
	protect(clothes.context, () => fillOrnaments(clothes.context, frame));
	fillWider(context, clothes.canvas, frame.width * widerClothes);
	protectHead(context);
	protectOthers(context);
	return canvas;
}
