import { shared, sizeOf } from "../../mask/parts/areas.ts";
import { person } from "../../models/answers/findThings.ts";
import type { Area } from "../../render/placement.ts";
import { type SeenThing, trailOf } from "./thingTrail.ts";

/** Who covers more of somebody's place from the start stands there with them. */
const togetherShare = 0.1;
/** Two areas are the same one's when they share so much. */
const sameAreaShare = 0.5;
/** Of the area around somebody, their body takes so much. */
const bodyShare = 0.6;
/** Who is seen in a look is there so many seconds before and after. */
const besideSec = 0.1;

/** What was found in a picture, if things were looked for in it. */
interface ThingsSeen {
	timeSec: number;
	things?: readonly SeenThing[] | undefined;
}

/**
 * How much others cover of somebody while they come by, from 0 to 1 in each look. Their clothes
 * may look alike: by their pixels alone they couldn't be told apart. In a herd nobody knows who is who.
 */
export class ComingPeople {
	readonly #shares: readonly number[];

	/** `marked` is where somebody is in the `first` look. */
	constructor(
		private readonly looks: readonly ThingsSeen[],
		first: number,
		marked: Area,
	) {
		const things = looks.map(({ things }) => things);
		const own = trailOf(things, first, marked).trail;
		const others: (Area | undefined)[][] = [];
		for (const [at, seen] of things.entries())
			for (const thing of seen ?? []) {
				const isKnown = [own, ...others].some((trail) =>
					isSame(trail[at], thing),
				);
				if (thing.kind === person && !isKnown)
					others.push(trailOf(things, at, thing.area).trail);
			}
		const coming = others.filter(
			(trail) => shareOf(marked, trail[first]) < togetherShare,
		);
		let place = marked;
		this.#shares = looks.map((_, at) => {
			place = own[at] ?? place;
			const shares = coming.map((trail) => shareOf(place, trail[at]));
			return bodyShare * Math.max(0, ...shares);
		});
	}

	shareAt(timeSec: number): number {
		const near = this.#shares.filter((_, at) => {
			const look = this.looks[at] as ThingsSeen;
			return Math.abs(look.timeSec - timeSec) <= besideSec;
		});
		return Math.max(0, ...near);
	}
}

const shareOf = (place: Area, other: Area | undefined) =>
	other ? shared(place, other) / sizeOf(place) : 0;

const isSame = (area: Area | undefined, { area: other }: SeenThing) =>
	area !== undefined &&
	shared(area, other) > sameAreaShare * Math.min(sizeOf(area), sizeOf(other));
