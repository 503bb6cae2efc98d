import { boxBlur } from "../../../mask/boxBlur.ts";
import { drawMask, readMask } from "../../../mask/maskPicture.ts";
import { readableCanvas } from "../../../media/readableCanvas.ts";
import { type Area, type Size, sizeWithin } from "../../../render/placement.ts";
import { curve } from "../face/mesh/curves.ts";
import { FaceFrame, type FaceMesh, outline } from "../face/mesh/faceFrame.ts";
import { slopesOf } from "../face/mesh/relief.ts";
import { areaAround, drawSoftly } from "../face/mesh/softLayer.ts";

/** Light is soft: shapes need no more cells than these along the photo's longer side. */
const mostCells = 384;
/** Bodies are as round as if they were blown up, at these sizes in parts of the longer side. */
const roundings = [
	[0.3, 1.1],
	[0.1, 0.8],
	[0.035, 0.5],
] as const;
/** Lamps that shine on a subject light the air and the ground around it, so far and so much. */
const [glowSize, glow] = [0.25, 0.5];
/** Crumbs of a mask are smaller than this. */
const solidSize = 0.02;
/** So far its light reaches where no edge is seen. */
const softSize = 0.08;

/** Two numbers for each cell of a photo. */
interface Cells extends Size {
	numbers: Float32Array;
}

interface SubjectShape {
	/** How steeply its surface falls away, across and down. */
	slopes: Cells;
	/** How much of its lamps' light is around, and how much of the subject itself. */
	near: Cells;
	/** What its mask covers, without edges. */
	soft: OffscreenCanvas;
}

/** What can be told of a subject's shape by its outline and its faces. */
export function subjectShape(
	photo: Size,
	mask: OffscreenCanvas,
	faces: readonly FaceMesh[],
): SubjectShape {
	const size = sizeWithin(photo, mostCells);
	const long = Math.max(size.width, size.height);
	const covers = Float32Array.from(
		readMask(mask, size).alpha,
		(value) => value / 255,
	);
	const slopes = new Float32Array(covers.length * 2);
	for (const [share, steepness] of roundings) {
		const radius = Math.max(1, Math.round((long * share) / 2));
		addFall(slopes, soft(covers, size, radius), size, radius * steepness);
	}
	for (const mesh of faces) addFace(slopes, size, new FaceFrame(mesh, photo));
	const softBy = (share: number) =>
		soft(covers, size, Math.max(1, Math.round((long * share) / 2)));
	const [lit, solid] = [softBy(glowSize), softBy(solidSize)];
	const near = new Float32Array(covers.length * 2);
	for (const [at, share] of lit.entries())
		near.set([glow * share, solid[at] as number], at * 2);
	return {
		slopes: { ...size, numbers: slopes },
		near: { ...size, numbers: near },
		soft: drawMask({
			...size,
			alpha: Uint8Array.from(softBy(softSize), (share) => share * 255),
		}),
	};
}

const soft = (values: Float32Array, { width, height }: Size, radius: number) =>
	boxBlur(boxBlur(values, width, height, radius), width, height, radius);

/** Adds how steeply some heights fall away. */
function addFall(
	to: Float32Array,
	heights: Float32Array,
	{ width, height }: Size,
	strength: number,
): void {
	const at = (x: number, y: number) =>
		heights[
			Math.max(0, Math.min(height - 1, y)) * width +
				Math.max(0, Math.min(width - 1, x))
		] as number;
	let cell = 0;
	for (let y = 0; y < height; y++)
		for (let x = 0; x < width; x++) {
			to[cell] =
				(to[cell] as number) + strength * (at(x - 1, y) - at(x + 1, y));
			cell++;
			to[cell] =
				(to[cell] as number) + strength * (at(x, y - 1) - at(x, y + 1));
			cell++;
		}
}

/** A face's own relief takes the place of the outline's. */
function addFace(slopes: Float32Array, size: Size, frame: FaceFrame): void {
	const scale = size.width / frame.photo.width;
	const edge = frame.points(outline);
	const part = areaAround(edge, frame.width * 0.1, frame.photo);
	const relief = slopesOf(frame, part);
	const { context } = readableCanvas(size);
	context.scale(scale, scale);
	drawSoftly(context, frame.width * 0.16, "#fff", (context) =>
		context.fill(new Path2D(curve(edge, true))),
	);
	const cells = cellsOf(part, scale, size);
	const { data } = context.getImageData(0, 0, size.width, size.height);
	for (let y = cells.top; y < cells.top + cells.height; y++)
		for (let x = cells.left; x < cells.left + cells.width; x++) {
			const cell = y * size.width + x;
			const share = (data[cell * 4 + 3] as number) / 255;
			if (!share) continue;
			const across = ((x + 0.5) / scale - part.left) / part.width;
			const down = ((y + 0.5) / scale - part.top) / part.height;
			for (const axis of [0, 1] as const) {
				const own = numberAt(relief, across, down, axis);
				const at = cell * 2 + axis;
				const body = slopes[at] as number;
				slopes[at] = body + (own - body) * share;
			}
		}
}

function cellsOf(part: Area, scale: number, size: Size): Area {
	const left = Math.floor(part.left * scale);
	const top = Math.floor(part.top * scale);
	return {
		left,
		top,
		width: Math.min(size.width - left, Math.ceil(part.width * scale)),
		height: Math.min(size.height - top, Math.ceil(part.height * scale)),
	};
}

/** One of the two numbers at a place, told in fractions; it changes evenly between cells. */
function numberAt(
	{ width, height, numbers }: Cells,
	across: number,
	down: number,
	axis: 0 | 1,
): number {
	const x = Math.max(0, Math.min(width - 1.001, across * width - 0.5));
	const y = Math.max(0, Math.min(height - 1.001, down * height - 0.5));
	const first = (Math.floor(y) * width + Math.floor(x)) * 2 + axis;
	const [right, below] = [x % 1, y % 1];
	const row = (at: number) =>
		(numbers[at] as number) * (1 - right) + (numbers[at + 2] as number) * right;
	return row(first) * (1 - below) + row(first + width * 2) * below;
}
