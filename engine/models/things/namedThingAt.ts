import { isIn, type Place, sizeOf } from "../../mask/parts/areas.ts";
import { clearness } from "../../mask/parts/clearness.ts";
import { shareInside } from "../../mask/parts/shareInside.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { isBeing, isVehicle } from "../answers/beings.ts";
import type { Answer } from "../answers/outlinesAt.ts";
import type { Models } from "../models.ts";
import { isCargo } from "./isCargo.ts";
import type { KnownPicture } from "./knownPicture.ts";
import { outlinesOfThing, wholeNamedThing } from "./wholeNamedThing.ts";

/** Ties and tables: who taps there means who wears it, or what lies on it. */
const neverMeant = [27, 60];
/** What lies inside another thing does so by at least this share. */
const leastShareInside = 0.8;
/** Who taps on more than half of a thing means the rest, too. */
const leastMeantShare = 0.5;
/** A thing that is less clear than that is asked for again, with the place. */
const clearEnough = 0.85;
/** So far an outline may be from where it should be, in its pixels. */
const slackPixels = 2;

/** What lies at a place whatever it is, and the most that somebody may mean who taps there. */
interface Tapped {
	thing: RoughMask;
	whole: Answer;
}

/**
 * The thing of a known kind that somebody means who taps on a place; of several, the one in the
 * smallest area. People, animals and vehicles are taken as a whole, be they touched only on a shirt,
 * a wing or a wheel, but not on a bag in the boot. On other things there may lie something else, such as a spoon on a plate, which
 * `tapped` tells.
 */
export async function namedThingAt(
	known: KnownPicture,
	place: Place,
	tapped: () => Promise<Tapped>,
	models: Models,
): Promise<RoughMask | undefined> {
	const around = known.things
		.filter(({ kind, area }) => !neverMeant.includes(kind) && isIn(area, place))
		.sort((one, other) => sizeOf(one.area) - sizeOf(other.area));
	for (const thing of around) {
		const seen = await outlinesOfThing(thing, known, [], models);
		const [outline] = seen;
		if (isBeing(thing) || isVehicle(thing)) {
			if (!covers(outline, place)) continue;
			if (isVehicle(thing)) {
				const { thing: part, whole } = await tapped();
				if (await isCargo(part, whole, known.picture, models)) continue;
			}
			const exact =
				clearness(outline) < clearEnough
					? await outlinesOfThing(thing, known, [place], models)
					: seen;
			return wholeNamedThing(thing, exact, known, models);
		}
		if (!covers(outline, place)) continue;
		const { thing: part } = await tapped();
		const share = shareInside(outline, part);
		if (shareInside(part, outline) < leastShareInside) {
			// Something else touches the thing, or it was taken for a part of its table.
			if (share < leastShareInside) continue;
			return wholeNamedThing(thing, seen, known, models);
		}
		return share < leastMeantShare || share > leastShareInside
			? undefined
			: wholeNamedThing(thing, seen, known, models);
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
			Math.abs((at % width) - column) <= slackPixels &&
			Math.abs(Math.floor(at / width) - row) <= slackPixels,
	);
}
