import {
	centreOf,
	grown,
	isIn,
	type Place,
	placeAt,
	shared,
	sizeOf,
} from "../../mask/parts/areas.ts";
import { clearness } from "../../mask/parts/clearness.ts";
import { shareInside } from "../../mask/parts/shareInside.ts";
import { withoutHoles } from "../../mask/parts/withoutHoles.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import type { Area } from "../../render/placement.ts";
import { isBeing, isVehicle } from "../answers/beings.ts";
import type { NamedThing } from "../answers/findThings.ts";
import { outlinesAt } from "../answers/outlinesAt.ts";
import type { Models } from "../models.ts";
import { drawnSize } from "../pictures/drawnSize.ts";
import type { KnownPicture } from "./knownPicture.ts";
import { completed } from "./likeliestThing.ts";
import { withWholeFaces } from "./withWholeFaces.ts";

type Outlines = [RoughMask, ...RoughMask[]];

/** How large outlines are. */
const outlineSide = 256;
/** A thing whose area takes up more of the picture is what the picture is about. */
const mostTelling = 0.75;
/** So many others are told from a thing that has taken them in: each takes time. */
const mostOthers = 2;
/** Others are this large beside it at least: smaller ones are in the distance. */
const leastOtherSize = 0.1;
/** By so much of its size an area may end too early or too late: others there only touch it. */
const areaSlackShare = 0.05;
/** What has been taken in lies in the whole by at least this share. */
const swallowedShare = 0.8;

/**
 * What may be a thing, the likeliest first. The model's first and its last answer, which takes in
 * more, are both for the whole: the one counts that is clearer and more like what stands out there.
 */
export async function outlinesOfThing(
	thing: NamedThing,
	{ picture, features, subject }: KnownPicture,
	places: readonly Place[],
	models: Models,
	notAt: readonly Place[] = [],
): Promise<Outlines> {
	const { area } = thing;
	const size = drawnSize(picture, outlineSide);
	const standsOut = subject && stretch(subject.shares, subject, size);
	if (standsOut && sizeOf(thing.area) > mostTelling)
		return [{ ...size, shares: standsOut }];
	const answers = await outlinesAt(
		picture,
		features,
		area,
		places,
		notAt,
		models,
	);
	const [first, ...others] = answers.map(({ mask }) => mask) as Outlines;
	const last = others.pop() as RoughMask;
	const worth = (mask: RoughMask) =>
		clearness(mask) + (standsOut ? likeness(mask, standsOut, area) : 0);
	return worth(first) > worth(last)
		? [first, last, ...others]
		: [last, first, ...others];
}

/** The share of all in an area that is one of two things or both, which is both. */
function likeness(mask: RoughMask, other: Float32Array, area: Area): number {
	let [both, either] = [0, 0];
	for (const [at, share] of mask.shares.entries()) {
		if (!isIn(area, placeAt(at, mask))) continue;
		both += Math.min(share, other[at] as number);
		either += Math.max(share, other[at] as number);
	}
	return both / Math.max(1, either);
}

/** All of a thing whose outlines are known, without those whom it has taken in. */
export async function wholeNamedThing(
	thing: NamedThing,
	seen: Outlines,
	known: KnownPicture,
	models: Models,
): Promise<RoughMask> {
	const { subject, things } = known;
	const others = things.filter(
		(other) =>
			other !== thing &&
			isBeing(other) &&
			sizeOf(other.area) > leastOtherSize * sizeOf(thing.area) &&
			shared(other.area, thing.area) > areaSlackShare * sizeOf(other.area),
	);
	let [whole] = seen;
	if (isBeing(thing))
		whole = await withWholeFaces(whole, known.picture, models);
	if (subject) {
		const own = ownPart(subject, thing, things);
		const withEnds = completed(whole, seen, own);
		const hasEnds = isBeing(thing) || isVehicle(thing);
		// Where others are near, more than a hand or a foot is theirs.
		const isOwn =
			hasEnds &&
			(own === subject || shareInside(withEnds, whole) > 1 - areaSlackShare);
		whole =
			isOwn && !others.length
				? withEnds
				: withoutHoles(whole, stretch(subject.shares, subject, whole));
	}
	const inIt = others.filter((other) => isIn(thing.area, centreOf(other.area)));
	for (const other of inIt.slice(0, mostOthers)) {
		const [swallowed] = await outlinesOfThing(other, known, [], models);
		if (
			shareInside(swallowed, whole) > swallowedShare &&
			shareInside(whole, swallowed) < swallowedShare
		)
			whole = without(whole, swallowed);
	}
	return whole;
}

/** What stands out, without others: a hand would hang together with whom it touches. */
function ownPart(
	subject: RoughMask,
	thing: NamedThing,
	things: readonly NamedThing[],
): RoughMask {
	const others = things.filter(
		(other) =>
			other !== thing &&
			isBeing(other) &&
			sizeOf(other.area) > leastOtherSize * sizeOf(thing.area),
	);
	if (!others.length) return subject;
	const own = grown(thing.area, areaSlackShare);
	const taken = others.map(({ area }) => grown(area, -areaSlackShare));
	return {
		...subject,
		shares: subject.shares.map((share, at) => {
			const place = placeAt(at, subject);
			const isOwn =
				isIn(own, place) && !taken.some((area) => isIn(area, place));
			return isOwn ? share : 0;
		}),
	};
}

const without = (whole: RoughMask, other: RoughMask): RoughMask => ({
	...whole,
	shares: whole.shares.map((share, at) =>
		Math.min(share, 1 - (other.shares[at] as number)),
	),
});
