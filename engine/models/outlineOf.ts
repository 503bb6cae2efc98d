import type { Area, Size } from "../render/placement.ts";
import type { Place } from "./areas.ts";
import { drawnSize } from "./drawnSize.ts";
import { loadRuntime, type Models } from "./models.ts";
import type { Answer } from "./wholeThing.ts";

/** How large the model sees the picture whose features are known. */
const side = 1024;
const featureShape = [1, 256, 64, 64];
const maskSide = 256;
const noMask = new Float32Array(maskSide ** 2);
/** What a point tells the model. */
const means = { other: 0, here: 1, topLeft: 2, bottomRight: 3, noArea: -1 };

/**
 * Where the thing ends that fills an area, if one is known, lies at some places and not at others.
 * The first answer is for an area or several places; the others are what a single place may mean.
 */
export async function outlineOf(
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
	const scale = side / Math.max(width, height);
	const points = [
		...places.map((place) => ({ ...place, label: means.here })),
		...others.map((place) => ({ ...place, label: means.other })),
		...(area ? cornersOf(area) : [{ x: 0, y: 0, label: means.noArea }]),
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
	{ x: left, y: top, label: means.topLeft },
	{ x: left + width, y: top + height, label: means.bottomRight },
];
