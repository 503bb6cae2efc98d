import { drawMask, readMask } from "../../mask/maskPicture.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import type { Size } from "../../render/placement.ts";

/** What was overlooked of a letter lies so near to the rest, in pixels … */
const overlookedPixels = 6;
/** … and has its colour, from 0 to 255. */
const sameColorLevels = 36;
/** So finely colours are told apart to find the letters' own one, which takes such a share. */
const colorStepLevels = 32;
const leastColorShare = 0.15;

/**
 * A mask of a film's letters with the bits of their strokes that it leaves out: they would stand
 * still where the text was.
 */
export function wholeLetters(
	picture: CanvasImageSource & Size,
	mask: OffscreenCanvas,
): OffscreenCanvas {
	const { canvas, context } = readableCanvas(picture);
	context.drawImage(picture, 0, 0);
	const { width, height } = picture;
	const { data } = context.getImageData(0, 0, width, height);
	const { alpha } = readMask(mask, picture);
	const covered = [...alpha.keys()].filter((at) => (alpha[at] as number) > 127);
	const own = ownColor(data, alpha, covered);
	const isLetter = (at: number) =>
		own?.every(
			(value, part) =>
				Math.abs((data[at * 4 + part] as number) - value) < sameColorLevels,
		);
	const added = new Uint8Array(alpha.length);
	let edge = covered;
	for (let away = 0; away < overlookedPixels; away++) {
		const next: number[] = [];
		for (const at of edge)
			for (const to of [at - 1, at + 1, at - width, at + width]) {
				if (added[to] !== 0 || (alpha[to] as number) > 127 || !isLetter(to))
					continue;
				added[to] = 255;
				next.push(to);
			}
		edge = next;
	}
	context.clearRect(0, 0, width, height);
	context.drawImage(mask, 0, 0, width, height);
	context.drawImage(drawMask({ width, height, alpha: added }), 0, 0);
	return canvas;
}

/** Of what letters are made, it is what differs most from what lies between them. */
function ownColor(
	data: Uint8ClampedArray,
	alpha: Uint8Array,
	covered: readonly number[],
): number[] | undefined {
	const kinds = new Map<number, number[]>();
	for (const at of covered) {
		let kind = 0;
		for (let part = 0; part < 3; part++)
			kind =
				kind * 8 +
				Math.floor((data[at * 4 + part] as number) / colorStepLevels);
		const same = kinds.get(kind) ?? [];
		same.push(at);
		kinds.set(kind, same);
	}
	const meanOf = (places: readonly number[]) =>
		[0, 1, 2].map(
			(part) =>
				places.reduce((sum, at) => sum + (data[at * 4 + part] as number), 0) /
				places.length,
		);
	const [first = 0, last = 0] = [covered[0], covered.at(-1)];
	const between = [...alpha.subarray(first, last).keys()]
		.map((at) => first + at)
		.filter((at) => !alpha[at]);
	const ground = meanOf(between);
	const apart = (color: readonly number[]) =>
		Math.hypot(...color.map((value, part) => value - (ground[part] as number)));
	return [...kinds.values()]
		.filter((same) => same.length > leastColorShare * covered.length)
		.map(meanOf)
		.sort((a, b) => apart(b) - apart(a))[0];
}
