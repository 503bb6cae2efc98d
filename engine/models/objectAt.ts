import type { MaskPicture } from "../mask/maskPicture.ts";
import { type RoughMask, refineMask } from "../mask/refineMask.ts";
import { fitInside, type Size } from "../render/placement.ts";
import { isBackground, isMissed, leftOutBeside } from "./background.ts";
import { colorPlanes } from "./colorPlanes.ts";
import { findSubject } from "./findSubject.ts";
import { loadRuntime, type Models, type OnLoading } from "./models.ts";
import { type Answer, completed, wholeThing } from "./wholeThing.ts";
import { withoutEdge } from "./withoutEdge.ts";

/** What has to be known of a picture to tell what lies where. */
export interface PictureKnowledge {
	features: Float32Array;
	/** What the picture is about, if anything. */
	subject?: RoughMask;
}

export interface KnownPicture extends PictureKnowledge {
	picture: ImageBitmap;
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
/** So many places beside a picture's edge are none of its own. */
const badEdge = 2;

/** Takes a second or two, so begin before the user taps. */
export async function knowPicture(
	picture: ImageBitmap,
	models: Models,
	onLoading?: OnLoading,
): Promise<PictureKnowledge> {
	const features = await featuresOf(picture, models, onLoading);
	return { features, subject: await findSubject(picture, models) };
}

/** What the model that answers taps sees in a picture. */
export async function featuresOf(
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

/** What lies at a place, without what lies at others. */
export async function objectAt(
	known: KnownPicture,
	place: Place,
	others: readonly Place[],
	models: Models,
): Promise<MaskPicture> {
	const { picture, features } = known;
	if (!others.length) return (await wholeAt(known, place, models)).drawn();
	const about = [picture, features, [place], others, models] as const;
	return drawn(picture, await partAt(...about));
}

export interface FoundThing {
	mask: MaskPicture;
	/** Where it lies. */
	place: Place;
}

/**
 * The thing in front of the background that somebody means who taps on a place: a small one may lie
 * beside the finger. Nothing where there is only background.
 */
export async function thingAt(
	known: KnownPicture,
	place: Place,
	models: Models,
): Promise<FoundThing | undefined> {
	const found = await wholeAt(known, place, models);
	if (!isBackground(found.thing, known.subject))
		return { mask: found.drawn(), place };
	const beside = leftOutBeside(found.thing, place);
	if (!beside) return undefined;
	const small = await wholeAt(known, beside, models);
	return isMissed(small.thing, place)
		? { mask: small.drawn(), place: beside }
		: undefined;
}

async function wholeAt(
	{ picture, features, subject }: KnownPicture,
	place: Place,
	models: Models,
) {
	const answers = await answersAt(picture, features, [place], [], models);
	const [only, ...guesses] = answers;
	const thing = wholeThing(only.mask, guesses, place);
	const seen = answers.map(({ mask }) => mask);
	return {
		thing,
		drawn: () =>
			drawn(picture, subject ? completed(thing, seen, subject) : thing),
	};
}

const drawn = (picture: ImageBitmap, found: RoughMask) =>
	refineMask(picture, withoutEdge(found, badEdge), doubt);

/** What lies at some places and not at others, as the model sees it. */
export async function partAt(
	...about: Parameters<typeof answersAt>
): Promise<RoughMask> {
	const [exact] = await answersAt(...about);
	return exact.mask;
}

/** The first answer is for several places; the others are what a single one may mean. */
export async function answersAt(
	picture: Size,
	features: Float32Array,
	places: readonly Place[],
	others: readonly Place[],
	models: Models,
): Promise<[Answer, ...Answer[]]> {
	const [model] = await models.open(["onnxEfficientSamMask"]);
	const { Tensor } = await loadRuntime();
	const { width, height } = picture;
	const scale = side / Math.max(width, height);
	const points = [...places, ...others];
	const numbers = (values: readonly number[], shape: readonly number[]) =>
		new Tensor("float32", Float32Array.from(values), shape);
	const { parts, scores } = await model.run({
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

/** How large the model sees the picture in its square. */
export function drawnSize(picture: Size, side: number): Size {
	const { width, height } = fitInside(picture, { width: side, height: side });
	return { width: Math.round(width), height: Math.round(height) };
}
