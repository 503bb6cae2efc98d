import type { MaskPicture } from "../mask/maskPicture.ts";
import { type RoughMask, refineMask } from "../mask/refineMask.ts";
import { fitInside, type Size } from "../render/placement.ts";
import { colorPlanes } from "./colorPlanes.ts";
import { loadRuntime, type Models, type OnLoading } from "./models.ts";

/** A picture that was looked at closely enough to tell what lies where. */
export interface KnownPicture {
	picture: ImageBitmap;
	/** What the model knows of it. */
	features: Float32Array;
}

/** In fractions of the picture. */
interface Place {
	x: number;
	y: number;
}

const side = 1024;
const featureShape = [1, 256, 64, 64];
const maskSide = 256;
const noMask = new Float32Array(maskSide ** 2);
/** Its edges are good: what is beyond them belongs to something else. */
const doubt = 1.5;

/** Takes a second or two, so begin before the user taps. */
export async function knowPicture(
	picture: ImageBitmap,
	models: Models,
	onLoading?: OnLoading,
): Promise<Float32Array> {
	// The second one is needed right after.
	const [model] = await models.open(
		["onnxEfficientSam", "onnxEfficientSamMask"],
		onLoading,
	);
	const { Tensor } = await loadRuntime();
	const planes = colorPlanes(picture, drawnSize(picture, side), side);
	const input = new Tensor("float32", planes, [1, 3, side, side]);
	const { output } = await model.run({ input });
	return output?.data as Float32Array;
}

/** The thing at a place, without those at others. */
export async function objectAt(
	{ picture, features }: KnownPicture,
	place: Place,
	others: readonly Place[],
	models: Models,
): Promise<MaskPicture> {
	const found = await partAt(picture, features, [place], others, models);
	return refineMask(picture, found, doubt);
}

/** What lies at some places and not at others, as the model sees it. */
export async function partAt(
	picture: Size,
	features: Float32Array,
	places: readonly Place[],
	others: readonly Place[],
	models: Models,
): Promise<RoughMask> {
	const [model] = await models.open(["onnxEfficientSamMask"]);
	const { Tensor } = await loadRuntime();
	const { width, height } = picture;
	const scale = side / Math.max(width, height);
	const points = [...places, ...others];
	const numbers = (values: readonly number[], shape: readonly number[]) =>
		new Tensor("float32", Float32Array.from(values), shape);
	const { low_res_masks } = await model.run({
		image_embeddings: new Tensor("float32", features, featureShape),
		// The last point stands for "no box".
		point_coords: numbers(
			[
				...points.flatMap(({ x, y }) => [
					x * width * scale,
					y * height * scale,
				]),
				0,
				0,
			],
			[1, points.length + 1, 2],
		),
		point_labels: numbers(
			[...places.map(() => 1), ...others.map(() => 0), -1],
			[1, points.length + 1],
		),
		mask_input: new Tensor("float32", noMask, [1, 1, maskSide, maskSide]),
		has_mask_input: numbers([0], [1]),
		// The large mask is not used: keep it small.
		orig_im_size: numbers([1, 1], [2]),
	});
	const found = low_res_masks?.data as Float32Array;
	const drawn = drawnSize(picture, maskSide);
	const shares = new Float32Array(drawn.width * drawn.height);
	for (let y = 0, at = 0; y < drawn.height; y++)
		for (let x = 0; x < drawn.width; x++, at++)
			shares[at] = 1 / (1 + Math.exp(-(found[y * maskSide + x] as number)));
	return { ...drawn, shares };
}

/** How large the model sees the picture in its square. */
export function drawnSize(picture: Size, side: number): Size {
	const { width, height } = fitInside(picture, { width: side, height: side });
	return { width: Math.round(width), height: Math.round(height) };
}
