import type { Place } from "../../mask/parts/areas.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import type { Area, Size } from "../../render/placement.ts";
import { loadRuntime, type Models } from "../models.ts";
import { drawnSize } from "../pictures/drawnSize.ts";

/** How large the model sees the picture whose features are known. */
const modelSide = 1024;
const featureShape = [1, 256, 64, 64];
const maskSide = 256;
const noMask = new Float32Array(maskSide ** 2);
/** What a point tells the model. */
const pointMeanings = {
	other: 0,
	here: 1,
	topLeft: 2,
	bottomRight: 3,
	noArea: -1,
};

/** One answer to a tap: a part of a thing, the thing, or all that hangs together with it. */
export interface Answer {
	mask: RoughMask;
	/** How good the model thinks that it is; about 1 for the best. */
	score: number;
}

/**
 * Where the thing ends that fills an area, if one is known, lies at some places and not at others.
 * The first answer is for an area or several places; the others are what a single place may mean.
 */
export async function outlinesAt(
	picture: Size,
	features: Float32Array,
	area: Area | undefined,
	places: readonly Place[],
	others: readonly Place[],
	models: Models,
): Promise<[Answer, ...Answer[]]> {
	const [model] = await models.open(["onnxEfficientSamMask"]);
	const { Tensor } = await loadRuntime();
	const { width, height } = picture;
	const scale = modelSide / Math.max(width, height);
	const points = [
		...places.map((place) => ({ ...place, label: pointMeanings.here })),
		...others.map((place) => ({ ...place, label: pointMeanings.other })),
		...(area ? cornersOf(area) : [{ x: 0, y: 0, label: pointMeanings.noArea }]),
	];
	const numbers = (values: readonly number[], shape: readonly number[]) =>
		new Tensor("float32", Float32Array.from(values), shape);
	const { parts, scores } = await model.run({
		image_embeddings: new Tensor("float32", features, featureShape),
		point_coords: numbers(
			points.flatMap(({ x, y }) => [x * width * scale, y * height * scale]),
			[1, points.length, 2],
		),
		point_labels: numbers(
			points.map(({ label }) => label),
			[1, points.length],
		),
		mask_input: new Tensor("float32", noMask, [1, 1, maskSide, maskSide]),
		has_mask_input: numbers([0], [1]),
	});
	const found = parts?.data as Float32Array;
	const seen = drawnSize(picture, maskSide);
	const answers = Array.from(scores?.data as Float32Array, (score, number) => {
		const shares = new Float32Array(seen.width * seen.height);
		for (let y = 0, at = 0; y < seen.height; y++)
			for (let x = 0; x < seen.width; x++, at++) {
				const from = (number * maskSide + y) * maskSide + x;
				shares[at] = 1 / (1 + Math.exp(-(found[from] as number)));
			}
		return { mask: { ...seen, shares }, score };
	});
	return answers as [Answer, ...Answer[]];
}

const cornersOf = ({ left, top, width, height }: Area) => [
	{ x: left, y: top, label: pointMeanings.topLeft },
	{ x: left + width, y: top + height, label: pointMeanings.bottomRight },
];

/** Where that ends which lies at some places and not at others. */
export async function outlineAt(
	picture: Size,
	features: Float32Array,
	places: readonly Place[],
	others: readonly Place[],
	models: Models,
): Promise<RoughMask> {
	const [exact] = await outlinesAt(
		picture,
		features,
		undefined,
		places,
		others,
		models,
	);
	return exact.mask;
}
