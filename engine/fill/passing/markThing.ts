import { boxBlur } from "../../mask/boxBlur.ts";
import {
	grown,
	isIn,
	placeAt,
	shared,
	sizeOf,
} from "../../mask/parts/areas.ts";
import type { Area } from "../../render/placement.ts";
import { type Nearness, partsNear } from "./partsNear.ts";
import type { Look } from "./seenScene.ts";

/** So far around a thing, by the picture's height, its ground is looked at: … */
const groundShare = 0.06;
/** … where more of it is not as it was, nobody knows what is behind the thing. */
const mostBeside = 0.35;
/** So much of somebody is part of the thing when both can't be told apart. */
const mostSharedWithOthers = 0.25;
/** So far things get from one look to the next, by the picture's height. */
const farthestStepShare = 0.05;
/** A thing doesn't grow by more than this unless it meets another. */
const mostGrowth = 2;
const leastLeft = 0.15;

/** Arms and legs reach out of where somebody is seen, by a share of that. */
export const limbsShare = 0.2;

/** What a look shows. */
interface Marks {
	/** Where the thing is. */
	area?: Area;
	/** Where things are that go with it. */
	belongings?: readonly Area[];
	/** What is no part of the empty scene: 1, or 2 for the thing. */
	stands: Uint8Array;
	/** Whether the thing is found, and nothing else is taken for it. */
	isSure: boolean;
}

export interface MarkedLook extends Look, Marks {}

/** Marks a thing of some kind in one look after the other, until it can't be told from others. */
export function markThing(
	looks: readonly MarkedLook[],
	isThing: Uint8Array,
	kind?: number,
): void {
	const size = countOf(isThing);
	let last = isThing;
	let unchecked: MarkedLook[] = [];
	for (const look of looks) {
		const { stands, area, width } = look;
		const place = area ? within(area, look) : near(last, look);
		const found = partsNear(stands, width, { ...place, size: countOf(last) });
		if (!found) return;
		const now = countOf(found);
		if (isMixed(look, found, kind)) {
			// Others are looked for in a few looks only: they came since the last of them.
			for (const look of unchecked) forget(look);
			return;
		}
		if ((!area && now > mostGrowth * size) || !isGroundKnown(look, found))
			return;
		look.isSure = true;
		for (const [at, is] of found.entries()) if (is) stands[at] = 2;
		if (now > leastLeft * size) last = found;
		unchecked = look.things ? [] : [...unchecked, look];
	}
}

function forget(look: MarkedLook): void {
	look.isSure = false;
	look.stands = look.stands.map((is) => Math.min(is, 1));
}

type Place = Omit<Nearness, "size">;

function within(area: Area, look: MarkedLook): Place {
	const { width, height, belongings = [] } = look;
	const places = new Float32Array(width * height);
	return {
		near: places.map((_, at) => Number(isIn(area, placeAt(at, look)))),
		around: Uint8Array.from(places, (_, at) =>
			Number(belongings.some((area) => isIn(area, placeAt(at, look)))),
		),
	};
}

const near = (last: Uint8Array, { width, height }: Look): Place => ({
	near: boxBlur(
		Float32Array.from(last),
		width,
		height,
		Math.ceil(farthestStepShare * height),
	),
});

/** Whether the scene around the thing is as it was when that was elsewhere. */
function isGroundKnown(
	{ stands, width, height }: MarkedLook,
	found: Uint8Array,
): boolean {
	const reach = Math.ceil(groundShare * height);
	const near = boxBlur(Float32Array.from(found), width, height, reach);
	let [all, other] = [0, 0];
	for (const [at, share] of near.entries()) {
		if (found[at] || share < 0.001) continue;
		all++;
		if (stands[at]) other++;
	}
	return other <= mostBeside * all;
}

/** Whether somebody else is taken for a part of it. */
function isMixed(look: MarkedLook, found: Uint8Array, kind?: number): boolean {
	const { things, area } = look;
	const own = area && grown(area, -limbsShare / (1 + 2 * limbsShare));
	return (things ?? []).some((thing) => {
		if (thing.kind !== kind) return false;
		if (own && isSame(own, thing.area)) return false;
		let [all, taken] = [0, 0];
		for (const [at, is] of found.entries()) {
			if (!isIn(thing.area, placeAt(at, look))) continue;
			all++;
			taken += is;
		}
		return taken > mostSharedWithOthers * all;
	});
}

/** Models sometimes see somebody twice: a part of them, or them with what they hold. */
const isSame = (own: Area, other: Area) =>
	shared(own, other) > 0.9 * sizeOf(other) ||
	(shared(own, other) > 0.9 * sizeOf(own) && sizeOf(other) < 2.5 * sizeOf(own));

export const countOf = (marks: Uint8Array) =>
	marks.reduce((sum, is) => sum + Number(is > 0), 0);
