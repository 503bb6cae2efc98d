import type { Size } from "../../render/placement.ts";
import { guidedFilter, type LinearModel } from "./guidedFilter.ts";
import type { MaskPicture } from "./maskPicture.ts";
import { readableCanvas, readColors, sizeWithin } from "./pixels.ts";
import { stretch, stretcher } from "./stretch.ts";

/** What a model takes for the subject: from 0 to 1, row by row, over the whole picture. */
export interface RoughMask extends Size {
	shares: Float32Array;
}

/** Edges are looked for at this size, and then drawn at the picture's own. */
const longestSide = 768;
/** Colours that differ by less than the root of this are one thing. */
const smoothness = 1e-4;
/** Less than that is no hair but haze; what lacks no more is opaque. */
const haze = 0.1;

/**
 * Models see pictures small. This makes their masks as large as the picture and lets them
 * follow its edges, down to single hairs. `doubt`: how far the model's edge may be from the
 * real one, in its own pixels.
 */
export function refineMask(
	picture: ImageBitmap,
	rough: RoughMask,
	doubt = 3,
): MaskPicture {
	const size = sizeWithin(picture, longestSide);
	const shares = stretch(rough.shares.map(decided), rough, size);
	const roughPixel =
		Math.max(size.width, size.height) / Math.max(rough.width, rough.height);
	const radius = Math.max(1, Math.round(doubt * roughPixel));
	const colors = readColors(picture, size);
	const model = guidedFilter(colors, shares, radius, smoothness);
	return drawModel(picture, model, size);
}

/** What a model is in two minds about goes to the likelier side. */
function decided(share: number): number {
	const part = Math.min(1, Math.max(0, (share - 0.15) / 0.7));
	return part * part * (3 - 2 * part);
}

function drawModel(
	picture: ImageBitmap,
	model: LinearModel,
	size: Size,
): MaskPicture {
	const { width, height } = picture;
	const { context } = readableCanvas({ width, height });
	context.drawImage(picture, 0, 0);
	const { data } = context.getImageData(0, 0, width, height);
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
			const clear = (share - haze) / (1 - 2 * haze);
			alpha[at] = 255 * Math.min(1, Math.max(0, clear));
		}
	}
	return { width, height, alpha };
}
