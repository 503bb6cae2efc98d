import { type InferenceSession, Tensor } from "onnxruntime-web";
import { boxBlur } from "../../../engine/mask/boxBlur.ts";
import type { Area, Size } from "../../../engine/render/placement.ts";

/** Pixels of three bytes each: red, green, blue. */
export interface Picture extends Size {
	data: Uint8ClampedArray;
}

/** Of what the model looks at. Larger tiles waste less on their margins, but take more memory. */
const side = 192;
/** So far around it a pixel's surroundings count. */
const marginPixels = 16;
/** The model's picture is so much larger. */
const growth = 4;
/** So much of the photo as it was stays in it: pores and grass are no mistakes. */
const keptShare = 0.25;
/** What a large photo shows and the model has not seen is noise up to here, and detail above. */
const noiseLevels = 5;
/** What the model smooths away is noise up to here, and texture above, such as grass and wool. */
const textureLevel = 8 / 255;
/** So far around a pixel its texture is looked at, in the model's pixels. */
const textureReach = 3;
/** The model is no judge of colours: over such a distance, in its pixels, they stay as they were. */
const colorReach = 8;

export function tilesOf({ width, height }: Size): Area[] {
	const tiles: Area[] = [];
	for (let top = 0; top < height; top += side)
		for (let left = 0; left < width; left += side)
			tiles.push({
				left,
				top,
				width: Math.min(side, width - left),
				height: Math.min(side, height - top),
			});
	return tiles;
}

/** Draws a part of the photo anew, by what the model makes of the same part of the small one. */
export async function sharpenTile(
	model: InferenceSession,
	small: Picture,
	photo: Picture,
	tile: Area,
): Promise<void> {
	const left = Math.max(0, tile.left - marginPixels);
	const top = Math.max(0, tile.top - marginPixels);
	const width =
		Math.min(small.width, tile.left + tile.width + marginPixels) - left;
	const height =
		Math.min(small.height, tile.top + tile.height + marginPixels) - top;
	const count = width * height;
	const planes = new Float32Array(count * 3);
	for (let y = 0, at = 0; y < height; y++) {
		let from = ((top + y) * small.width + left) * 3;
		for (let x = 0; x < width; x++, at++)
			for (let color = 0; color < 3; color++)
				planes[color * count + at] = (small.data[from++] as number) / 255;
	}
	const data = new Tensor("float32", planes, [1, 3, height, width]);
	const { output } = await model.run({ data });
	const drawn = output?.data as Float32Array;

	const columns = span(
		tile.left,
		tile.width,
		left,
		width,
		small.width,
		photo.width,
	);
	const rows = span(
		tile.top,
		tile.height,
		top,
		height,
		small.height,
		photo.height,
	);
	for (let color = 0; color < 3; color++) {
		const seen = planes.subarray(color * count, (color + 1) * count);
		const plane = drawn.subarray(
			color * count * growth ** 2,
			(color + 1) * count * growth ** 2,
		);
		const lost = shrunk(plane, width, height).map(
			(value, at) => (seen[at] as number) - value,
		);
		const tint = boxBlur(lost, width, height, colorReach);
		const missed = textureIn(lost, tint, width, height);
		const [darkest, brightest] = limitsOf(seen, width, height);
		for (const row of rows)
			for (const column of columns) {
				const to = (row.at * photo.width + column.at) * 3 + color;
				const before = photo.data[to] as number;
				const anew = Math.min(
					between(brightest, width, column, row),
					Math.max(
						between(darkest, width, column, row),
						mean(plane, width * growth, column, row) +
							between(tint, width, column, row) +
							between(missed, width, column, row),
					),
				);
				const unseen = before - 255 * between(seen, width, column, row);
				const detail =
					Math.max(0, Math.abs(unseen) - noiseLevels) * Math.sign(unseen);
				photo.data[to] =
					keptShare * before + (1 - keptShare) * (255 * anew + detail);
			}
	}
}

/** Of what the model has lost beside colours, that which is no noise. */
function textureIn(
	lost: Float32Array,
	tint: Float32Array,
	width: number,
	height: number,
): Float32Array {
	const missed = lost.map((value, at) => value - (tint[at] as number));
	const strength = boxBlur(
		missed.map((value) => value ** 2),
		width,
		height,
		textureReach,
	);
	return missed.map((value, at) => {
		const strong = (strength[at] as number) ** 2;
		return (value * strong) / (strong + textureLevel ** 4);
	});
}

/** Where a pixel of the photo lies along one side of a tile. */
interface Place {
	at: number;
	/** In what the model has drawn. */
	from: number;
	to: number;
	/** In what it has seen: between this pixel and the next, by that share. */
	seen: number;
	next: number;
	share: number;
}

/** The photo's pixels that belong to a side of a tile. */
function span(
	start: number,
	length: number,
	drawnStart: number,
	drawnLength: number,
	small: number,
	photo: number,
): Place[] {
	const scale = photo / small;
	const places: Place[] = [];
	const last = drawnLength - 1;
	for (
		let at = Math.round(start * scale);
		at < Math.round((start + length) * scale);
		at++
	) {
		const from = at / scale - drawnStart;
		const to = (at + 1) / scale - drawnStart;
		const middle = Math.min(last, Math.max(0, (from + to) / 2 - 0.5));
		const seen = Math.floor(middle);
		places.push({
			at,
			from: from * growth,
			to: Math.min(drawnLength, to) * growth,
			seen,
			next: Math.min(last, seen + 1),
			share: middle - seen,
		});
	}
	return places;
}

/** The mean of what was drawn where a pixel lies. */
function mean(
	plane: Float32Array,
	width: number,
	column: Place,
	row: Place,
): number {
	let [sum, weights] = [0, 0];
	for (let y = Math.floor(row.from); y < row.to; y++) {
		const high = Math.min(y + 1, row.to) - Math.max(y, row.from);
		for (let x = Math.floor(column.from); x < column.to; x++) {
			const weight =
				high * (Math.min(x + 1, column.to) - Math.max(x, column.from));
			sum += weight * (plane[y * width + x] as number);
			weights += weight;
		}
	}
	return sum / weights;
}

function between(
	plane: Float32Array,
	width: number,
	column: Place,
	row: Place,
): number {
	const along = (y: number) => {
		const one = plane[y * width + column.seen] as number;
		const other = plane[y * width + column.next] as number;
		return one + column.share * (other - one);
	};
	const upper = along(row.seen);
	return row.share ? upper + row.share * (along(row.next) - upper) : upper;
}

/**
 * The darkest and the brightest around each place. What is drawn stays between them: where a photo
 * is soft, the model would make gaps between teeth black.
 */
function limitsOf(
	seen: Float32Array,
	width: number,
	height: number,
): [Float32Array, Float32Array] {
	const darkest = new Float32Array(seen.length);
	const brightest = new Float32Array(seen.length);
	for (let y = 0, at = 0; y < height; y++)
		for (let x = 0; x < width; x++, at++) {
			let [low, high] = [1, 0];
			for (let row = Math.max(0, y - 1); row <= y + 1 && row < height; row++)
				for (
					let column = Math.max(0, x - 1);
					column <= x + 1 && column < width;
					column++
				) {
					const value = seen[row * width + column] as number;
					if (value < low) low = value;
					if (value > high) high = value;
				}
			darkest[at] = low;
			brightest[at] = high;
		}
	return [darkest, brightest];
}

/** What was drawn at the size of what was seen. */
function shrunk(
	plane: Float32Array,
	width: number,
	height: number,
): Float32Array {
	const small = new Float32Array(width * height);
	for (let y = 0, at = 0; y < height * growth; y++)
		for (let x = 0; x < width * growth; x++, at++)
			(small[
				Math.floor(y / growth) * width + Math.floor(x / growth)
			] as number) += (plane[at] as number) / growth ** 2;
	return small;
}
