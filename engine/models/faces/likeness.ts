import { readableCanvas } from "../../media/readableCanvas.ts";
import { drawArea, type Picture } from "../modelPicture.ts";
import type { DetectedFace } from "./detectFaces.ts";

/** A head and its surroundings in so many grey dots across. */
const headSide = 20;
/** It is looked for as far away as its own size. */
const areaSide = 3 * headSide;

let context: OffscreenCanvasRenderingContext2D | undefined;

/** Knows a head again by its looks, also from behind, where there is no face to be found. */
export class Likeness {
	readonly #head: Float32Array;

	constructor(picture: Picture, face: DetectedFace) {
		const area = greyArea(picture, face);
		this.#head = new Float32Array(headSide * headSide);
		cutOut(area, headSide, headSide, this.#head);
	}

	/** Where it is now, near to its last place; nothing when nothing there looks like it. */
	find(picture: Picture, face: DetectedFace): DetectedFace | undefined {
		const area = greyArea(picture, face);
		const part = new Float32Array(headSide * headSide);
		let best = { likeness: leastLikeness, x: -1, y: -1 };
		for (let y = 0; y <= areaSide - headSide; y++)
			for (let x = 0; x <= areaSide - headSide; x++) {
				cutOut(area, x, y, part);
				let likeness = 0;
				for (let at = 0; at < part.length; at++)
					likeness += (part[at] as number) * (this.#head[at] as number);
				if (likeness > best.likeness) best = { likeness, x, y };
			}
		if (best.x < 0) return undefined;
		const dot = sizeOf(face) / headSide;
		const centre = {
			x: face.centre.x + (best.x - headSide) * dot,
			y: face.centre.y + (best.y - headSide) * dot,
		};
		return { ...face, centre };
	}
}

/** From -1 to 1, of what is still the same head. */
const leastLikeness = 0.7;

/** Hair and ears belong to a head as well. */
const sizeOf = ({ width, height }: DetectedFace) =>
	1.4 * Math.max(width, height);

function greyArea(picture: Picture, face: DetectedFace): Float32Array {
	context ??= readableCanvas(
		{ width: areaSide, height: areaSide },
		"low",
	).context;
	const side = 3 * sizeOf(face);
	const { centre } = face;
	const { data } = drawArea(context, picture, {
		centre,
		width: side,
		height: side,
	});
	return Float32Array.from(
		{ length: areaSide * areaSide },
		(_, at) =>
			(data[at * 4] as number) +
			2 * (data[at * 4 + 1] as number) +
			(data[at * 4 + 2] as number),
	);
}

/** A part of the area, with the same mean and contrast as all parts. */
function cutOut(
	area: Float32Array,
	left: number,
	top: number,
	part: Float32Array,
): void {
	let sum = 0;
	let squares = 0;
	for (let y = 0; y < headSide; y++)
		for (let x = 0; x < headSide; x++) {
			const value = area[(top + y) * areaSide + left + x] as number;
			part[y * headSide + x] = value;
			sum += value;
			squares += value * value;
		}
	const mean = sum / part.length;
	const length = Math.sqrt(Math.max(squares - sum * mean, 1));
	for (let at = 0; at < part.length; at++)
		part[at] = ((part[at] as number) - mean) / length;
}
