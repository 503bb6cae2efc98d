import type { MaskPicture } from "../../mask/maskPicture.ts";
import {
	grown,
	isIn,
	type Place,
	placeAt,
	shared,
	sizeOf,
} from "../../mask/parts/areas.ts";
import { boundsOf } from "../../mask/parts/boundsOf.ts";
import { roomiestPlace } from "../../mask/parts/roomiestPlace.ts";
import { shareInside } from "../../mask/parts/shareInside.ts";
import { refineMask } from "../../mask/refine/refineMask.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import type { Area } from "../../render/placement.ts";
import { isBeing, isVehicle } from "../answers/beings.ts";
import { overlap } from "../answers/findThings.ts";
import type { Models } from "../models.ts";
import { drawnSize } from "../pictures/drawnSize.ts";
import type { KnownPicture } from "./knownPicture.ts";
import { outlinesOfThing } from "./wholeNamedThing.ts";

/** How large outlines are. */
const outlineSide = 256;
/** Each takes time, and few can touch the same thing. */
const mostOthers = 4;
/** Whoever is covered by more than this share goes as well. */
const mostCoveredShare = 0.4;
/** Whoever stands within so much of its size may touch it. */
const touchingShare = 0.05;
const edgeDoubtPixels = 1.5;
/** What shares so much of what either covers is the same thing. */
const sameThingOverlap = 0.5;
/** A vehicle is hidden where so much of the area that it fills is covered: a car's hood leaves less room. */
const mostHiddenShare = 0.12;

export interface Beside {
	/** All that belongs to them; nothing where nobody touches what goes. */
	beside?: MaskPicture;
	/** A vehicle goes on behind it: half a wheel would be left. */
	hidesVehicle: boolean;
}

/**
 * All of those people, animals and vehicles that touch what goes from a picture, and stay: where it
 * ends, they begin.
 */
export async function beingsBeside(
	known: KnownPicture,
	goes: MaskPicture,
	models: Models,
): Promise<Beside> {
	const size = drawnSize(known.picture, outlineSide);
	const alpha = Float32Array.from(goes.alpha, (share) => share / 255);
	const covered = { ...size, shares: stretch(alpha, goes, size) };
	const bounds = boundsOf(covered);
	if (!bounds) return { hidesVehicle: false };
	const area = {
		left: bounds.left / size.width,
		top: bounds.top / size.height,
		width: bounds.width / size.width,
		height: bounds.height / size.height,
	};
	// Of boats in a row, none hides another as somebody before them does.
	const isSomebody = known.things.some(
		(thing) => isBeing(thing) && overlap(thing.area, area) > sameThingOverlap,
	);
	const around = grown(area, touchingShare);
	const others = known.things
		.filter(
			(thing) =>
				(isBeing(thing) || isVehicle(thing)) && shared(thing.area, around) > 0,
		)
		.sort((one, other) => sizeOf(other.area) - sizeOf(one.area));
	// Otherwise a dog before a bicycle would be taken for that.
	const middle = middleOf(covered);
	const stay = new Float32Array(covered.shares.length);
	let hidesVehicle = false;
	for (const other of others.slice(0, mostOthers)) {
		const [outline] = await outlinesOfThing(other, known, [], models, middle);
		if (shareInside(outline, covered) > mostCoveredShare) continue;
		hidesVehicle ||=
			isSomebody &&
			isVehicle(other) &&
			shareOf(other.area, covered) > mostHiddenShare;
		for (const [at, share] of outline.shares.entries())
			stay[at] = Math.max(
				stay[at] as number,
				Math.min(share, 1 - (covered.shares[at] as number)),
			);
	}
	if (!stay.some((share) => share > 0.5)) return { hidesVehicle };
	const rough = { ...size, shares: stay };
	return {
		beside: refineMask(known.picture, rough, edgeDoubtPixels),
		hidesVehicle,
	};
}

/** A place that surely belongs to something, if it isn't too thin. */
function middleOf(mask: RoughMask): Place[] {
	const sure = mask.shares.map((share) => Number(share > 0.5));
	const at = roomiestPlace(sure, new Float32Array(sure.length), mask);
	return at === undefined ? [] : [placeAt(at, mask)];
}

/** How much of an area is covered. */
function shareOf(area: Area, covered: RoughMask): number {
	const all = sizeOf(area) * covered.shares.length;
	return (
		covered.shares.reduce(
			(sum, share, at) => sum + (isIn(area, placeAt(at, covered)) ? share : 0),
			0,
		) / all
	);
}
