import type { RoughMask } from "../mask/refineMask.ts";
import { stretch } from "../mask/stretch.ts";
import type { Area } from "../render/placement.ts";
import { clearness } from "./clearness.ts";
import { drawnSize } from "./drawnSize.ts";
import { type NamedThing, person } from "./findThings.ts";
import type { Models } from "./models.ts";
import type { KnownPicture } from "./objectAt.ts";
import { outlineOf } from "./outlineOf.ts";
import { completed } from "./wholeThing.ts";
import { withoutHoles } from "./withoutHoles.ts";

interface Place {
	x: number;
	y: number;
}

type Outlines = [RoughMask, ...RoughMask[]];

/** How large outlines are. */
const side = 256;
/** Where vehicles and animals are among the kinds. */
const [vehicles, animals] = [
	[1, 8],
	[14, 23],
] as const;
/** Ties and tables: who taps there means who wears it, or what lies on it. */
const neverMeant = [27, 60];
/** A thing whose area takes up more of the picture is what the picture is about. */
const mostTelling = 0.75;
/** So many others are told from a thing that has taken them in: each takes time. */
const mostOthers = 2;
/** Others are this large beside it at least: smaller ones are in the distance. */
const crumb = 0.1;
/** By so much of its size an area may end too early or too late: others there only touch it. */
const edge = 0.05;
/** What lies inside another thing does so by at least this share. */
const inside = 0.8;
/** Who taps on more than half of a thing means the rest, too. */
const most = 0.5;
/** A thing that is less clear than that is asked for again, with the place. */
const clear = 0.85;
/** So far an outline may be from where it should be, in its pixels. */
const slack = 2;

/**
 * The thing of a known kind that somebody means who taps on a place; of several, the one in the
 * smallest area. People, animals and vehicles are taken as a whole, be they touched only on a shirt,
 * a wing or a wheel. On other things there may lie something else, such as a spoon on a plate, which
 * `tapped` tells.
 */
export async function namedThingAt(
	known: KnownPicture,
	place: Place,
	tapped: () => Promise<RoughMask>,
	models: Models,
): Promise<RoughMask | undefined> {
	const around = known.things
		.filter(({ kind, area }) => !neverMeant.includes(kind) && isIn(area, place))
		.sort((one, other) => sizeOf(one) - sizeOf(other));
	for (const thing of around) {
		const seen = await outlinesOf(thing, known, [], models);
		const [outline] = seen;
		if (isBeing(thing) || isAmong(vehicles, thing)) {
			if (!covers(outline, place)) continue;
			const exact =
				clearness(outline) < clear
					? await outlinesOf(thing, known, [place], models)
					: seen;
			return wholeOf(thing, exact, known, models);
		}
		const part = await tapped();
		const share = shareIn(outline, part);
		if (share < most || shareIn(part, outline) < inside) continue;
		return share < inside ? wholeOf(thing, seen, known, models) : undefined;
	}
	return undefined;
}

/** Whether a place belongs to a mask, or nearly so. */
export function covers(
	{ width, height, shares }: RoughMask,
	{ x, y }: Place,
): boolean {
	const [column, row] = [Math.floor(x * width), Math.floor(y * height)];
	return shares.some(
		(share, at) =>
			share > 0.5 &&
			Math.abs((at % width) - column) <= slack &&
			Math.abs(Math.floor(at / width) - row) <= slack,
	);
}

/**
 * What may be a thing, the likeliest first. The model's first and its last answer, which takes in
 * more, are both for the whole: the one counts that is clearer and more like what stands out there.
 */
async function outlinesOf(
	thing: NamedThing,
	{ picture, features, subject }: KnownPicture,
	places: readonly Place[],
	models: Models,
): Promise<Outlines> {
	const { area } = thing;
	const size = drawnSize(picture, side);
	const standsOut = subject && stretch(subject.shares, subject, size);
	if (standsOut && sizeOf(thing) > mostTelling)
		return [{ ...size, shares: standsOut }];
	const answers = await outlineOf(picture, features, area, places, [], models);
	const [first, ...others] = answers.map(({ mask }) => mask) as Outlines;
	const last = others.pop() as RoughMask;
	const worth = (mask: RoughMask) =>
		clearness(mask) + (standsOut ? likeness(mask, standsOut, area) : 0);
	return worth(first) > worth(last)
		? [first, last, ...others]
		: [last, first, ...others];
}

/** The share of all in an area that is one of two things or both, which is both. */
function likeness(
	{ width, height, shares }: RoughMask,
	other: Float32Array,
	area: Area,
): number {
	let [both, either] = [0, 0];
	for (const [at, share] of shares.entries()) {
		const x = ((at % width) + 0.5) / width;
		const y = (Math.floor(at / width) + 0.5) / height;
		if (!isIn(area, { x, y })) continue;
		both += Math.min(share, other[at] as number);
		either += Math.max(share, other[at] as number);
	}
	return both / Math.max(1, either);
}

async function wholeOf(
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
			sizeOf(other) > crumb * sizeOf(thing) &&
			shared(other.area, thing.area) > edge * sizeOf(other),
	);
	let [whole] = seen;
	if (subject) {
		const own = ownPart(subject, thing, things);
		const withEnds = completed(whole, seen, own);
		// Where others are near, more than a hand or a foot is theirs.
		const isOwn = own === subject || shareIn(withEnds, whole) > 1 - edge;
		whole =
			isOwn && !others.length
				? withEnds
				: withoutHoles(whole, stretch(subject.shares, subject, whole));
	}
	const inIt = others.filter((other) => isIn(thing.area, centreOf(other)));
	for (const other of inIt.slice(0, mostOthers)) {
		const [swallowed] = await outlinesOf(other, known, [], models);
		if (
			shareIn(swallowed, whole) > inside &&
			shareIn(whole, swallowed) < inside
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
			sizeOf(other) > crumb * sizeOf(thing),
	);
	if (!others.length) return subject;
	const { width, height, shares } = subject;
	const own = grown(thing.area, edge);
	const taken = others.map(({ area }) => grown(area, -edge));
	return {
		width,
		height,
		shares: shares.map((share, at) => {
			const x = ((at % width) + 0.5) / width;
			const y = (Math.floor(at / width) + 0.5) / height;
			const place = { x, y };
			const isOwn =
				isIn(own, place) && !taken.some((area) => isIn(area, place));
			return isOwn ? share : 0;
		}),
	};
}

const grown = ({ left, top, width, height }: Area, by: number): Area => ({
	left: left - by * width,
	top: top - by * height,
	width: (1 + 2 * by) * width,
	height: (1 + 2 * by) * height,
});

/** How much of a thing lies in another one. */
function shareIn({ shares }: RoughMask, other: RoughMask): number {
	let [all, shared] = [0, 0];
	for (const [at, share] of shares.entries()) {
		all += share;
		shared += Math.min(share, other.shares[at] as number);
	}
	return shared / Math.max(1, all);
}

const without = (whole: RoughMask, other: RoughMask): RoughMask => ({
	...whole,
	shares: whole.shares.map((share, at) =>
		Math.min(share, 1 - (other.shares[at] as number)),
	),
});

const isBeing = (thing: NamedThing) =>
	thing.kind === person || isAmong(animals, thing);
const isAmong = (
	[first, last]: readonly [number, number],
	{ kind }: NamedThing,
) => kind >= first && kind <= last;

const sizeOf = ({ area: { width, height } }: NamedThing) => width * height;
const centreOf = ({ area: { left, top, width, height } }: NamedThing) => ({
	x: left + width / 2,
	y: top + height / 2,
});
/** How much of the picture is in both areas. */
function shared(one: Area, other: Area): number {
	const across =
		Math.min(one.left + one.width, other.left + other.width) -
		Math.max(one.left, other.left);
	const down =
		Math.min(one.top + one.height, other.top + other.height) -
		Math.max(one.top, other.top);
	return Math.max(0, across) * Math.max(0, down);
}
const isIn = ({ left, top, width, height }: Area, { x, y }: Place) =>
	x > left && x < left + width && y > top && y < top + height;
