import { drawMask } from "../../../../../engine/mask/maskPicture.ts";
import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import {
	FaceFrame,
	outline,
} from "../../../../../engine/photo/retouch/face/faceFrame.ts";
import { sizeWithin } from "../../../../../engine/render/placement.ts";
import { modelEngine } from "../../../../native/modelEngine.ts";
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

/** Takes a shape out of what is there. */
function protect(context: Context, draw: () => void): void {
	context.globalCompositeOperation = "destination-out";
	draw();
	context.globalCompositeOperation = "source-over";
}

/** Around a face, but for the face itself. */
export function hairMask(session: PhotoSession, { points }: FoundFace) {
	const { canvas, context } = paper(session);
	const frame = new FaceFrame(points, canvas);
	fillHead(context, frame, 2.2);
	protect(context, () => fill(context, frame.points([...brows, ...jaw])));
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
	const frame = new FaceFrame(points, canvas);
	const [x, y] = frame.at(1);
	const grown = frame
		.points(outline)
		.map(([px, py]) => [x + (px - x) * 1.15, y + (py - y) * 1.15]);
	fill(context, grown);
	return canvas;
}

/** A face with its hair and neck. */
export function headMask(session: PhotoSession, { points }: FoundFace) {
	const { canvas, context } = paper(session);
	fillHead(context, new FaceFrame(points, canvas), 1);
	return canvas;
}

/** What somebody wears, with a little around it; no face of the photo is touched. */
export async function clothesMask(
	session: PhotoSession,
	face: FoundFace,
	faces: readonly FoundFace[],
	onLoading: (share: number) => void,
) {
	const { canvas, context } = paper(session);
	const frame = new FaceFrame(face.points, canvas);
	const people = await modelEngine.calls.subjectOf(
		await session.picture(),
		onLoading,
	);
	const [chinX, chinY] = frame.at(152);
	const { width } = frame;
	if (people) {
		const drawn = drawMask(people);
		// New clothes may be wider than the old ones.
		for (let turn = 0; turn < 2 * Math.PI; turn += Math.PI / 6)
			context.drawImage(
				drawn,
				Math.cos(turn) * width * 0.08,
				Math.sin(turn) * width * 0.08,
				canvas.width,
				canvas.height,
			);
	} else context.fillRect(0, 0, canvas.width, canvas.height);
	protect(context, () => {
		// Others beside them keep theirs.
		context.fillRect(0, 0, chinX - 3 * width, canvas.height);
		context.fillRect(chinX + 3 * width, 0, canvas.width, canvas.height);
		context.fillRect(0, 0, canvas.width, chinY - 0.1 * width);
		for (const { points } of faces) {
			const other = new FaceFrame(points, canvas);
			const [x, y] = other.at(1);
			fill(
				context,
				other
					.points(outline)
					.map(([px, py]) => [x + (px - x) * 1.15, y + (py - y) * 1.08]),
			);
		}
	});
	return canvas;
}
