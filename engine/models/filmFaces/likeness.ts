import { readableCanvas } from "../../media/readableCanvas.ts";
import type { DetectedFace } from "../answers/detectedFace.ts";
import { drawArea, type Picture } from "../pictures/modelPicture.ts";

/** A head is known by so many grey dots across. */
const headSide = 20;
/** It is looked for as far away as its own size. */
const areaSide = 3 * headSide;
const placesAcross = areaSide - headSide;
/** What is less like a head is another thing. */
const leastLikeness = 0.7;
/** Of a head that the picture's edge cuts, so much has to be seen still to know it again. */
const leastHeadPixels = 0.3 * headSide ** 2;
/** The less is seen of it, the more it counts to be on its way: a bit of it looks like an arm, too. */
const strayingCosts = 2;

let context: OffscreenCanvasRenderingContext2D | undefined;

/** A head that was known again by its looks. */
export interface KnownHead {
	face: DetectedFace;
	/** At most 1. */
	likeness: number;
}

/** Knows a head again by its looks, also from behind, where there is no face to be found. */
export class Likeness {
	readonly #head: GreyDots;

	constructor(picture: Picture, face: DetectedFace) {
		this.#head = greyArea(picture, face).middle();
	}

	/** Where it is now, near to where `face` is; nothing when nothing there looks like it. */
	find(picture: Picture, face: DetectedFace): KnownHead | undefined {
		const area = greyArea(picture, face);
		let best = { likeness: -1, x: 0, y: 0 };
		const look = (x: number, y: number) => {
			const { likeness, unseen } = likenessOf(this.#head, area, x, y);
			const aside = Math.hypot(x - headSide, y - headSide) / headSide;
			const all = likeness - strayingCosts * unseen * aside ** 2;
			if (all > best.likeness) best = { likeness: all, x, y };
		};
		for (let y = 0; y <= placesAcross; y += 2)
			for (let x = 0; x <= placesAcross; x += 2) look(x, y);
		const { x: left, y: top } = best;
		for (
			let y = Math.max(0, top - 1);
			y <= Math.min(placesAcross, top + 1);
			y++
		)
			for (
				let x = Math.max(0, left - 1);
				x <= Math.min(placesAcross, left + 1);
				x++
			)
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

/** How much a part of the area looks like the head, as far as the picture shows both. */
function likenessOf(
	head: GreyDots,
	area: GreyDots,
	x: number,
	y: number,
): { likeness: number; unseen: number } {
	const [one, other] = [head.shown, area.shown];
	const left = Math.max(one.left, other.left - x);
	const right = Math.min(one.right, other.right - x);
	const top = Math.max(one.top, other.top - y);
	const bottom = Math.min(one.bottom, other.bottom - y);
	const count = Math.max(0, right - left) * Math.max(0, bottom - top);
	if (count < leastHeadPixels) return { likeness: -1, unseen: 1 };
	let product = 0;
	for (let row = top; row < bottom; row++) {
		const [from, to] = [row * head.side, (row + y) * area.side + x];
		for (let column = left; column < right; column++)
			product +=
				(head.dots[from + column] as number) *
				(area.dots[to + column] as number);
	}
	const a = head.within(left, top, right, bottom);
	const b = area.within(left + x, top + y, right + x, bottom + y);
	const likeness =
		(product - (a.sum * b.sum) / count) / (a.contrast * b.contrast);
	return { likeness, unseen: 1 - count / headSide ** 2 };
}

/** Hair and ears belong to a head as well. */
const sizeOf = ({ width, height }: DetectedFace) =>
	1.4 * Math.max(width, height);

function greyArea(picture: Picture, face: DetectedFace): GreyDots {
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
	const dots = Float32Array.from(
		{ length: areaSide * areaSide },
		(_, at) =>
			(data[at * 4] as number) +
			2 * (data[at * 4 + 1] as number) +
			(data[at * 4 + 2] as number),
	);
	const dotOf = (place: number, middle: number) =>
		Math.min(areaSide, Math.max(0, ((place - middle) / side + 0.5) * areaSide));
	return new GreyDots(dots, areaSide, {
		left: Math.ceil(dotOf(0, centre.x)),
		top: Math.ceil(dotOf(0, centre.y)),
		right: Math.floor(dotOf(picture.width, centre.x)),
		bottom: Math.floor(dotOf(picture.height, centre.y)),
	});
}

/** What lies between these lines of dots. */
interface Part {
	left: number;
	top: number;
	right: number;
	bottom: number;
}

/** A square of grey dots. */
class GreyDots {
	/** Of all dots above and to the left. */
	readonly #sums: Float64Array;
	readonly #squares: Float64Array;

	constructor(
		readonly dots: Float32Array,
		readonly side: number,
		/** The others lie beyond the picture's edge. */
		readonly shown: Part,
	) {
		const row = side + 1;
		this.#sums = new Float64Array(row * row);
		this.#squares = new Float64Array(row * row);
		for (let y = 0; y < side; y++) {
			let [sum, square] = [0, 0];
			for (let x = 0; x < side; x++) {
				const value = dots[y * side + x] as number;
				sum += value;
				square += value * value;
				const at = (y + 1) * row + x + 1;
				this.#sums[at] = (this.#sums[at - row] as number) + sum;
				this.#squares[at] = (this.#squares[at - row] as number) + square;
			}
		}
	}

	/** The head without its surroundings. */
	middle(): GreyDots {
		const dots = new Float32Array(headSide * headSide);
		for (let y = 0; y < headSide; y++) {
			const from = (y + headSide) * this.side + headSide;
			dots.set(this.dots.subarray(from, from + headSide), y * headSide);
		}
		const { left, top, right, bottom } = this.shown;
		const inHead = (line: number) =>
			Math.min(headSide, Math.max(0, line - headSide));
		return new GreyDots(dots, headSide, {
			left: inHead(left),
			top: inHead(top),
			right: inHead(right),
			bottom: inHead(bottom),
		});
	}

	/** The sum of a part's dots, and how much they differ from their mean. */
	within(left: number, top: number, right: number, bottom: number) {
		const row = this.side + 1;
		const of = (all: Float64Array) =>
			(all[bottom * row + right] as number) -
			(all[bottom * row + left] as number) -
			(all[top * row + right] as number) +
			(all[top * row + left] as number);
		const sum = of(this.#sums);
		const count = (right - left) * (bottom - top);
		const variance = of(this.#squares) - sum ** 2 / count;
		return { sum, contrast: Math.sqrt(Math.max(variance, 1)) };
	}
}
