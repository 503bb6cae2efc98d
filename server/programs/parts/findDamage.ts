import { Tensor } from "onnxruntime-web";
import type { Raster } from "../../../engine/fill/raster.ts";
import { findScratches } from "./findScratches.ts";
import { openModel } from "./openModel.ts";
import { partsOf } from "./partsOf.ts";

/** The model halves a picture so often that it only takes multiples of this. */
const grid = 32;
/** What may be damage, by what the model says of each pixel, from 0 to 1 … */
const possible = 0.4;
/** … and what is, by the mean of all that hangs together. */
const sure = 0.7;
/** Where less than this share of it is, the model takes whiskers, wires and lights for damage. */
const leastSure = 0.55;

/**
 * Finds what time has done to a print: scratches, cracks, dust, hairs and missing pieces, 1 for
 * each such pixel. It looks at a picture whose longer side has 1200 to 1600 pixels.
 */
export async function findDamage(picture: Raster): Promise<Uint8Array> {
	const shares = await look(picture);
	const parts = partsOf(
		Uint8Array.from(shares, (share) => (share > possible ? 1 : 0)),
		picture.width,
	);
	const damage = parts.filter((part) => meanOf(shares, part) > sure);
	const found = findScratches(picture);
	if (sizeOf(damage) > leastSure * sizeOf(parts))
		for (const part of damage) for (const at of part) found[at] = 1;
	return found;
}

const sizeOf = (parts: readonly number[][]) =>
	parts.reduce((sum, { length }) => sum + length, 0);

const meanOf = (values: Float32Array, part: readonly number[]) =>
	part.reduce((sum, at) => sum + (values[at] as number), 0) / part.length;

/** How likely each pixel is damaged. */
async function look({ width, height, data }: Raster): Promise<Float32Array> {
	const [across, down] = [width, height].map(
		(side) => Math.ceil(side / grid) * grid,
	) as [number, number];
	const count = across * down;
	const planes = new Float32Array(count * 3);
	for (let y = 0, to = 0; y < down; y++)
		for (let x = 0; x < across; x++, to++) {
			const from = Math.min(y, height - 1) * width + Math.min(x, width - 1);
			for (let color = 0; color < 3; color++)
				planes[color * count + to] = (data[from * 4 + color] as number) / 255;
		}
	const model = await openModel("onnxDamage");
	const { damage } = await model.run({
		picture: new Tensor("float32", planes, [1, 3, down, across]),
	});
	const seen = damage?.data as Float32Array;
	const shares = new Float32Array(width * height);
	for (let y = 0; y < height; y++)
		shares.set(seen.subarray(y * across, y * across + width), y * width);
	return shares;
}
