import { centreOf, grown, shared, sizeOf } from "../../mask/parts/areas.ts";
import { isBeing, isVehicle } from "../../models/answers/beings.ts";
import type { Area } from "../../render/placement.ts";
import type { SeenThing } from "../follow/thingTrail.ts";

/** What somebody has with them is no larger than this share of them … */
const largestBelongingShare = 0.2;
/** … and no further from them than this share of their own size. */
const farthestBelongingShare = 0.5;
/** Balls fly in bows. */
const ballsBowShare = 0.5;

/**
 * Where in each look things are that somebody holds, kicks or throws: they go with them. Things
 * were looked for in a few looks only; `trail` is where somebody is.
 */
export function belongings(
	things: readonly (readonly SeenThing[] | undefined)[],
	trail: readonly (Area | undefined)[],
): Area[][] {
	const found: Area[][] = things.map(() => []);
	let [before, last]: [readonly SeenThing[], number] = [[], 0];
	for (const [at, seen] of things.entries()) {
		const own = trail[at];
		if (!seen || !own) continue;
		const near = grown(own, farthestBelongingShare);
		const theirs = seen.filter(
			(thing) =>
				!isBeing(thing) &&
				!isVehicle(thing) &&
				sizeOf(thing.area) < largestBelongingShare * sizeOf(own) &&
				shared(near, thing.area) > 0,
		);
		for (const { kind, area } of theirs) {
			found[at]?.push(grown(area, ballsBowShare));
			const [same] = before
				.filter((thing) => thing.kind === kind)
				.sort((a, b) => apart(a.area, area) - apart(b.area, area));
			for (let between = last; same && between <= at; between++)
				found[between]?.push(grown(aroundBoth(same.area, area), ballsBowShare));
		}
		[before, last] = [theirs, at];
	}
	return found;
}

function apart(one: Area, other: Area): number {
	const [a, b] = [centreOf(one), centreOf(other)];
	return Math.hypot(a.x - b.x, a.y - b.y);
}

export function aroundBoth(one: Area, other: Area): Area {
	const left = Math.min(one.left, other.left);
	const top = Math.min(one.top, other.top);
	return {
		left,
		top,
		width: Math.max(one.left + one.width, other.left + other.width) - left,
		height: Math.max(one.top + one.height, other.top + other.height) - top,
	};
}
