import type { MaskPicture } from "../../mask/maskPicture.ts";
import type { Place } from "../../mask/parts/areas.ts";
import { withoutEdge } from "../../mask/parts/withoutEdge.ts";
import { refineMask } from "../../mask/refine/refineMask.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { outlineAt, outlinesAt } from "../answers/outlinesAt.ts";
import type { Models } from "../models.ts";
import { isBackground, isMissed, leftOutBeside } from "./isBackground.ts";
import type { KnownPicture } from "./knownPicture.ts";
import { completed, likeliestThing } from "./likeliestThing.ts";
import { covers, namedThingAt } from "./namedThingAt.ts";

/** Its edges are good: what is beyond them belongs to something else. */
const edgeDoubtPixels = 1.5;
/** So many places beside a picture's edge are none of its own. */
const badEdgePixels = 2;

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
	return drawn(picture, await outlineAt(...about));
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
	let answers: ReturnType<typeof outlinesAt> | undefined;
	const tapped = async () => {
		answers ??= outlinesAt(picture, features, undefined, [place], [], models);
		const [only, ...guesses] = await answers;
		return {
			thing: likeliestThing(only.mask, guesses, place, people),
			whole: guesses.at(-1) ?? only,
		};
	};
	const named = await namedThingAt(known, place, tapped, models);
	if (named)
		return { thing: named, isNamed: true, drawn: () => drawn(picture, named) };
	const { thing } = await tapped();
	const seen = (await answers)?.map(({ mask }) => mask) ?? [];
	return {
		thing,
		drawn: () =>
			drawn(picture, subject ? completed(thing, seen, subject) : thing),
	};
}

const drawn = (picture: ImageBitmap, found: RoughMask) =>
	refineMask(picture, withoutEdge(found, badEdgePixels), edgeDoubtPixels);
