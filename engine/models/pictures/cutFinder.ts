import { readableCanvas } from "../../media/readableCanvas.ts";
import { drawArea, type Picture } from "./modelPicture.ts";

/** Pictures that are plain but for grain differ in nothing else. */
const grainVariance = 50;
/** So much of what a picture shows changes to the next one without a cut, from 0 to 1. */
const mostChange = 0.35;
/** Bars are as dark as this, from 0 to 255, also where they were compressed. */
const brightestBar = 24;
/** What is darker than that nearly everywhere has no bars. */
const leastLightInside = 0.2;

/** So small that whoever walks on is still nearly where they were. */
const comparedSize = { width: 32, height: 18 };
/** So far, in its pixels, a quick camera gets from one picture to the next. */
const farthestCameraPixels = 3;

/**
 * Notices when a film goes on with another picture altogether, however dark both are: what
 * moves, also the camera, leaves most of a picture's lights and shadows near where they were.
 * Give it each picture of the film, or nearly each.
 */
export class CutFinder {
	readonly #context = readableCanvas(comparedSize).context;
	#last?: Uint8ClampedArray;

	isCut(picture: Picture): boolean {
		const { width, height } = picture;
		const centre = { x: width / 2, y: height / 2 };
		const { data } = drawArea(this.#context, picture, {
			centre,
			width,
			height,
		});
		const last = this.#last;
		this.#last = data;
		return last !== undefined && changeOf(last, data) > mostChange;
	}
}

/** How much of two pictures' lights and shadows is not the same, wherever the camera has turned. */
function changeOf(before: Uint8ClampedArray, after: Uint8ClampedArray): number {
	const across = insideOf(
		before,
		after,
		comparedSize.width,
		1,
		comparedSize.width,
	);
	const down = insideOf(
		before,
		after,
		comparedSize.height,
		comparedSize.width,
		1,
	);
	let least = 1;
	for (let y = -farthestCameraPixels; y <= farthestCameraPixels; y++)
		for (let x = -farthestCameraPixels; x <= farthestCameraPixels; x++)
			least = Math.min(least, changeAt(before, after, across, down, x, y));
	return least;
}

type Span = readonly [from: number, to: number];

/** Where the pictures lie between black bars: those are the same in all shots. */
function insideOf(
	before: Uint8ClampedArray,
	after: Uint8ClampedArray,
	length: number,
	step: number,
	otherStep: number,
): Span {
	const others = (comparedSize.width * comparedSize.height) / length;
	const isBar = (place: number) => {
		for (let other = 0; other < others; other++) {
			const at = 4 * (place * step + other * otherStep);
			for (let color = at; color < at + 3; color++)
				if (Math.max(before[color] ?? 0, after[color] ?? 0) > brightestBar)
					return false;
		}
		return true;
	};
	let [from, to] = [0, length];
	while (from < length && isBar(from)) from++;
	while (to > from && isBar(to - 1)) to--;
	// Their edges lie within pixels.
	if (from) from++;
	if (to < length) to--;
	return to - from < leastLightInside * length ? [0, length] : [from, to];
}

/** The same, had the camera moved the picture so far to the right and down. */
function changeAt(
	before: Uint8ClampedArray,
	after: Uint8ClampedArray,
	[left, right]: Span,
	[top, bottom]: Span,
	x: number,
	y: number,
): number {
	let [count, sum, otherSum, squares, otherSquares, products] = [
		0, 0, 0, 0, 0, 0,
	];
	for (
		let row = Math.max(top, top + y);
		row < Math.min(bottom, bottom + y);
		row++
	)
		for (
			let column = Math.max(left, left + x);
			column < Math.min(right, right + x);
			column++
		) {
			const at = 4 * (row * comparedSize.width + column);
			const otherAt = at - 4 * (y * comparedSize.width + x);
			for (let color = 0; color < 3; color++) {
				const value = after[at + color] as number;
				const other = before[otherAt + color] as number;
				count++;
				sum += value;
				otherSum += other;
				squares += value * value;
				otherSquares += other * other;
				products += value * other;
			}
		}
	if (!count) return 1;
	const shared =
		products / count - (sum * otherSum) / count ** 2 + grainVariance;
	const variance = squares / count - (sum / count) ** 2 + grainVariance;
	const otherVariance =
		otherSquares / count - (otherSum / count) ** 2 + grainVariance;
	// A flash makes lights and shadows stronger, but leaves them where they are.
	return 1 - shared / Math.sqrt(variance * otherVariance);
}
