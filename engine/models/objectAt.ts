import type { MaskPicture } from "../mask/maskPicture.ts";
import { type RoughMask, refineMask } from "../mask/refineMask.ts";
import type { Size } from "../render/placement.ts";
import type { Place } from "./areas.ts";
import { isBackground, isMissed, leftOutBeside } from "./background.ts";
import { colorPlanes } from "./colorPlanes.ts";
import { drawnSize } from "./drawnSize.ts";
import { findPeople } from "./findPeople.ts";
import { findSubject } from "./findSubject.ts";
import { findThings, type NamedThing } from "./findThings.ts";
import { loadRuntime, type Models, type OnLoading } from "./models.ts";
import { covers, namedThingAt } from "./namedThingAt.ts";
import { outlineOf } from "./outlineOf.ts";
import { completed, wholeThing } from "./wholeThing.ts";
import { withoutEdge } from "./withoutEdge.ts";

/** What has to be known of a picture to tell what lies where. */
export interface PictureKnowledge {
	features: Float32Array;
	/** What the picture is about, if anything. */
	subject?: RoughMask;
	/** Where people are, also those who are not among the things. */
	people: RoughMask;
	things: NamedThing[];
}

export interface KnownPicture extends PictureKnowledge {
	picture: ImageBitmap;
}

const side = 1024;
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
	// All are loaded together, so that their progress is one.
	await models.open(
		["onnxEfficientSam", "onnxEfficientSamMask", "onnxKinds"],
		onLoading,
	);
	return {
		features: await featuresOf(picture, models),
		subject: await findSubject(picture, models),
		people: await findPeople(picture, models),
		things: await findThings(picture, models),
	};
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
	const whole = await wholeAt(known, place, models);
	if (!others.some((other) => covers(whole.thing, other))) return whole.drawn();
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
	if (found.isNamed || !isBackground(found.thing, known.subject))
		return { mask: found.drawn(), place };
	const beside = leftOutBeside(found.thing, place);
	if (!beside) return undefined;
	const small = await wholeAt(known, beside, models);
	return isMissed(small.thing, place)
		? { mask: small.drawn(), place: beside }
		: undefined;
}

async function wholeAt(known: KnownPicture, place: Place, models: Models) {
	const { picture, features, subject, people } = known;
	let answers: ReturnType<typeof answersAt> | undefined;
	const tapped = async () => {
		answers ??= answersAt(picture, features, [place], [], models);
		const [only, ...guesses] = await answers;
		return wholeThing(only.mask, guesses, place, people);
	};
	const named = await namedThingAt(known, place, tapped, models);
	if (named)
		return { thing: named, isNamed: true, drawn: () => drawn(picture, named) };
	const thing = await tapped();
	const seen = (await answers)?.map(({ mask }) => mask) ?? [];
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
const answersAt = (
	picture: Size,
	features: Float32Array,
	places: readonly Place[],
	others: readonly Place[],
	models: Models,
) => outlineOf(picture, features, undefined, places, others, models);
