import { boxBlur } from "../mask/boxBlur.ts";
import { isIn, placeAt, shared, sizeOf } from "../models/areas.ts";
import type { Area } from "../render/placement.ts";
import { partsNear } from "./partsNear.ts";
import type { Look } from "./seenScene.ts";

/** Where more of the picture differs beside it, the scene is lost. */
const mostElsewhere = 0.12;
/** So much of somebody is part of the thing when both can't be told apart. */
const mostShared = 0.25;
/** So far things get from one look to the next, by the picture's height. */
const farthest = 0.05;
/** A thing doesn't grow by more than this unless it meets another. */
const mostGrowth = 2;
const leastLeft = 0.15;
/** What is larger than this, by the thing's size, belongs to it also where it reaches away from it. */
const leastPart = 0.25;

/** What a look shows. */
export interface Marks {
	/** Where the thing is. */
	area?: Area;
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
	for (const look of looks) {
		const { stands, area, width, height } = look;
		const near = area
			? Float32Array.from(stands, (_, at) =>
					Number(isIn(area, placeAt(at, look))),
				)
			: boxBlur(
					Float32Array.from(last),
					width,
					height,
					Math.ceil(farthest * height),
				);
		const found = partsNear(stands, near, width, leastPart * size);
		const now = countOf(found);
		const others = countOf(stands) - now;
		if (
			others > mostElsewhere * stands.length ||
			(!area && now > mostGrowth * size) ||
			isMixed(look, found, kind)
		)
			return;
		look.isSure = true;
		for (const [at, is] of found.entries()) if (is) stands[at] = 2;
		if (now > leastLeft * size) last = found;
	}
}

/** Whether somebody else is taken for a part of it. */
function isMixed(look: MarkedLook, found: Uint8Array, kind?: number): boolean {
	const { things, area } = look;
	return (things ?? []).some((thing) => {
		if (thing.kind !== kind) return false;
		if (area && shared(area, thing.area) > 0.9 * sizeOf(thing.area))
			return false;
		let [all, taken] = [0, 0];
		for (const [at, is] of found.entries()) {
			if (!isIn(thing.area, placeAt(at, look))) continue;
			all++;
			taken += is;
		}
		return taken > mostShared * all;
	});
}

export const countOf = (marks: Uint8Array) =>
	marks.reduce((sum, is) => sum + is, 0);
