import type { Raster } from "../../fill/raster.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import { type Area, type Size, sizeWithin } from "../../render/placement.ts";
import { type Colors, readColors } from "../colors.ts";
import type { MaskPicture } from "../maskPicture.ts";
import type { RoughMask } from "../roughMask.ts";
import { stretch, stretcher } from "../stretch.ts";
import {
	guidedFilter,
	type LinearModel,
	smoothness,
	stillRadius,
} from "./guidedFilter.ts";
import { skyModel } from "./skyEdges.ts";
import { smoothOutline } from "./smoothOutline.ts";
import { tellingColors } from "./tellingColors.ts";
import { unmix } from "./unmix.ts";

/**
 * In films, edges have to be quick and calm rather than exact; those of a sky have to be clear,
 * because another one shows through all that isn't.
 */
type Purpose = "subject" | "film" | "sky";

/** Edges are looked for at this size, and then drawn at the picture's own. */
const longestSide = 768;
/** Less than that is no hair but haze; what lacks no more is opaque. */
const hazeShare = 0.1;
/** What a model takes for less likely than that is nothing. */
const leastLikelyShare = 0.1;

/**
 * Models see pictures small. This makes their masks as large as the picture and lets them
 * follow its edges, down to single hairs. `doubt`: how far the model's edge may be from the
 * real one, in its own pixels.
 */
export function refineMask(
	picture: ImageBitmap,
	rough: RoughMask,
	doubt = 3,
	purpose: Purpose = "subject",
): MaskPicture {
	const { width, height } = picture;
	const alpha = new Uint8Array(width * height);
	const found = partOf(rough, 4 * doubt);
	if (!found) return { width, height, alpha };
	const [across, down] = [width / rough.width, height / rough.height];
	const { rough: seen } = found;
	const left = Math.round(found.left * across);
	const top = Math.round(found.top * down);
	const part: Area = {
		left,
		top,
		width: Math.round((found.left + seen.width) * across) - left || 1,
		height: Math.round((found.top + seen.height) * down) - top || 1,
	};
	const { canvas, context } = readableCanvas(part);
	context.drawImage(picture, -part.left, -part.top);
	const refined = refinePart(canvas, seen, doubt, purpose);
	for (let row = 0; row < part.height; row++) {
		const line = refined.subarray(row * part.width, (row + 1) * part.width);
		const start = (part.top + row) * width + part.left;
		alpha.set(line, start);
	}
	return { width, height, alpha };
}

/** The rows and columns in which the model sees anything, with a margin: the rest needs no work. */
function partOf({ width, height, shares }: RoughMask, margin: number) {
	const [rows, columns] = [new Set<number>(), new Set<number>()];
	for (const [at, share] of shares.entries())
		if (share > leastLikelyShare) {
			rows.add(Math.floor(at / width));
			columns.add(at % width);
		}
	if (!rows.size) return undefined;
	const span = (places: Set<number>, length: number) => {
		const all = [...places].sort((a, b) => a - b);
		return [
			Math.max(0, Math.floor((all[0] as number) - margin)),
			Math.min(length, Math.ceil((all.at(-1) as number) + 1 + margin)),
		] as const;
	};
	const [top, bottom] = span(rows, height);
	const [left, right] = span(columns, width);
	const size = { width: right - left, height: bottom - top };
	const part = new Float32Array(size.width * size.height);
	for (let row = 0; row < size.height; row++) {
		const start = (top + row) * width + left;
		part.set(shares.subarray(start, start + size.width), row * size.width);
	}
	return { left, top, rough: { ...size, shares: part } };
}

function refinePart(
	picture: OffscreenCanvas,
	rough: RoughMask,
	doubt: number,
	purpose: Purpose,
): Uint8Array {
	const { width, height } = picture;
	const context = picture.getContext("2d") as OffscreenCanvasRenderingContext2D;
	const colors = readColors(picture, sizeWithin(picture, longestSide));
	const pixels = context.getImageData(0, 0, width, height);
	return refinePixels(pixels, colors, rough, doubt, purpose);
}

/** The same for plain pixels. The picture's colours, in which edges are looked for, may be smaller. */
export function refinePixels(
	picture: Raster,
	colors: Colors,
	rough: RoughMask,
	doubt = 3,
	purpose: Purpose = "subject",
): Uint8Array {
	const shares = stretch(rough.shares.map(decided), rough, colors);
	const roughPixel =
		Math.max(colors.width, colors.height) / Math.max(rough.width, rough.height);
	const radius = Math.max(1, Math.round(doubt * roughPixel));
	const model =
		purpose === "film"
			? guidedFilter(colors, shares, radius, smoothness.moving)
			: stillModel(colors, shares, radius, purpose);
	return drawModel(picture, model, colors);
}

function stillModel(
	colors: Colors,
	shares: Float32Array,
	radius: number,
	purpose: "subject" | "sky",
): LinearModel {
	const unmixed = unmix(colors, shares, radius);
	if (purpose === "sky") return skyModel(colors, shares, unmixed);
	const model = guidedFilter(colors, unmixed, stillRadius, smoothness.still);
	const line = smoothOutline(
		unmixed.map((share, at) => (share + (shares[at] as number)) / 2),
		colors,
	);
	followLine(model, line, tellingColors(colors, shares, radius));
	return model;
}

/** Where colours don't tell the edge, it becomes the line that most places agree on. */
function followLine(
	[red, green, blue, rest]: LinearModel,
	line: Float32Array,
	telling: Float32Array,
): void {
	for (let at = 0; at < telling.length; at++) {
		const trust = telling[at] as number;
		if (trust === 1) continue;
		(red[at] as number) *= trust;
		(green[at] as number) *= trust;
		(blue[at] as number) *= trust;
		rest[at] =
			trust * (rest[at] as number) + (1 - trust) * (line[at] as number);
	}
}

/** What a model is in two minds about goes to the likelier side. */
function decided(share: number): number {
	const part = Math.min(1, Math.max(0, (share - 0.15) / 0.7));
	return part * part * (3 - 2 * part);
}

function drawModel(
	{ width, height, data }: Raster,
	model: LinearModel,
	size: Size,
): Uint8Array {
	const alpha = new Uint8Array(width * height);
	const fill = stretcher(size, { width, height });
	const rows = model.map(() => new Float32Array(width)) as LinearModel;
	const [red, green, blue, rest] = rows;
	for (let y = 0, at = 0; y < height; y++) {
		for (const [part, row] of rows.entries())
			fill(model[part] as Float32Array, y, row);
		for (let x = 0; x < width; x++, at++) {
			const pixel = at * 4;
			const share =
				((red[x] as number) * (data[pixel] as number) +
					(green[x] as number) * (data[pixel + 1] as number) +
					(blue[x] as number) * (data[pixel + 2] as number)) /
					255 +
				(rest[x] as number);
			const clear = (share - hazeShare) / (1 - 2 * hazeShare);
			alpha[at] = 255 * Math.min(1, Math.max(0, clear));
		}
	}
	return alpha;
}
