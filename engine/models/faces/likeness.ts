import { readableCanvas } from "../../media/readableCanvas.ts";
import { drawArea, type Picture } from "../modelPicture.ts";
import type { DetectedFace } from "./detectFaces.ts";

/** A head and its surroundings in so many grey dots across. */
const headSide = 20;
/** It is looked for as far away as its own size. */
const areaSide = 3 * headSide;
const places = areaSide - headSide;
/** What is less like a head is another thing. */
const leastLikeness = 0.7;

let context: OffscreenCanvasRenderingContext2D | undefined;

/** A head that was known again by its looks. */
export interface KnownHead {
	face: DetectedFace;
	/** At most 1. */
	likeness: number;
}

/** Knows a head again by its looks, also from behind, where there is no face to be found. */
export class Likeness {
	/** Without its mean, and of length 1. */
	readonly #head = new Float32Array(headSide * headSide);

	constructor(picture: Picture, face: DetectedFace) {
		const area = greyArea(picture, face);
		for (let y = 0; y < headSide; y++)
			for (let x = 0; x < headSide; x++)
				this.#head[y * headSide + x] = area[
					(y + headSide) * areaSide + x + headSide
				] as number;
		const head = this.#head;
		const mean = head.reduce((sum, value) => sum + value, 0) / head.length;
		const length = Math.hypot(...head.map((value) => value - mean)) || 1;
		for (const [at, value] of head.entries())
			head[at] = (value - mean) / length;
	}

	/** Where it is now, near to where `face` is; nothing when nothing there looks like it. */
	find(picture: Picture, face: DetectedFace): KnownHead | undefined {
		const area = greyArea(picture, face);
		const lengthAt = contrasts(area);
		let best = { likeness: -1, x: 0, y: 0 };
		const look = (x: number, y: number) => {
			let likeness = 0;
			for (let row = 0; row < headSide; row++) {
				const from = (y + row) * areaSide + x;
				for (let column = 0; column < headSide; column++)
					likeness +=
						(area[from + column] as number) *
						(this.#head[row * headSide + column] as number);
			}
			likeness /= lengthAt(x, y);
			if (likeness > best.likeness) best = { likeness, x, y };
		};
		for (let y = 0; y <= places; y += 2)
			for (let x = 0; x <= places; x += 2) look(x, y);
		const { x: left, y: top } = best;
		for (let y = Math.max(0, top - 1); y <= Math.min(places, top + 1); y++)
			for (let x = Math.max(0, left - 1); x <= Math.min(places, left + 1); x++)
				look(x, y);
		if (best.likeness < leastLikeness) return undefined;
		const dot = sizeOf(face) / headSide;
		const centre = {
			x: face.centre.x + (best.x - headSide) * dot,
			y: face.centre.y + (best.y - headSide) * dot,
		};
		return { face: { ...face, centre }, likeness: best.likeness };
	}
}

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

/** How much the dots of each part of the area, as large as a head, differ from their mean. */
function contrasts(area: Float32Array): (x: number, y: number) => number {
	const row = areaSide + 1;
	/** Of all dots above and to the left. */
	const sums = new Float64Array(row * row);
	const squares = new Float64Array(row * row);
	for (let y = 0; y < areaSide; y++) {
		let [sum, square] = [0, 0];
		for (let x = 0; x < areaSide; x++) {
			const value = area[y * areaSide + x] as number;
			sum += value;
			square += value * value;
			const at = (y + 1) * row + x + 1;
			sums[at] = (sums[at - row] as number) + sum;
			squares[at] = (squares[at - row] as number) + square;
		}
	}
	const within = (all: Float64Array, x: number, y: number) => {
		const [top, bottom] = [y * row + x, (y + headSide) * row + x];
		return (
			(all[bottom + headSide] as number) -
			(all[bottom] as number) -
			(all[top + headSide] as number) +
			(all[top] as number)
		);
	};
	return (x, y) => {
		const sum = within(sums, x, y);
		const variance = within(squares, x, y) - sum ** 2 / headSide ** 2;
		return Math.sqrt(Math.max(variance, 1));
	};
}
