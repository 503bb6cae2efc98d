import { boundsOf } from "../mask/boundsOf.ts";
import type { MaskPicture } from "../mask/maskPicture.ts";
import { refineMask } from "../mask/refineMask.ts";
import { stretch } from "../mask/stretch.ts";
import { grown, shared, sizeOf } from "./areas.ts";
import { isBeing, isVehicle } from "./beings.ts";
import { drawnSize } from "./drawnSize.ts";
import type { Models } from "./models.ts";
import type { KnownPicture } from "./objectAt.ts";
import { shareIn } from "./shareIn.ts";
import { outlinesOf } from "./wholeNamed.ts";

/** How large outlines are. */
const side = 256;
/** Each takes time, and few can touch the same thing. */
const mostOthers = 4;
/** Whoever is covered by more than this share goes as well. */
const mostCovered = 0.4;
/** Whoever stands within so much of its size may touch it. */
const near = 0.05;
const doubt = 1.5;

/**
 * All of those people, animals and vehicles that touch what goes from a picture, and stay: where it
 * ends, they begin.
 */
export async function beingsBeside(
	known: KnownPicture,
	goes: MaskPicture,
	models: Models,
): Promise<MaskPicture | undefined> {
	const size = drawnSize(known.picture, side);
	const alpha = Float32Array.from(goes.alpha, (share) => share / 255);
	const covered = { ...size, shares: stretch(alpha, goes, size) };
	const bounds = boundsOf(covered);
	if (!bounds) return undefined;
	const around = grown(
		{
			left: bounds.left / size.width,
			top: bounds.top / size.height,
			width: bounds.width / size.width,
			height: bounds.height / size.height,
		},
		near,
	);
	const others = known.things
		.filter(
			(thing) =>
				(isBeing(thing) || isVehicle(thing)) && shared(thing.area, around) > 0,
		)
		.sort((one, other) => sizeOf(other.area) - sizeOf(one.area));
	const stay = new Float32Array(covered.shares.length);
	for (const other of others.slice(0, mostOthers)) {
		const [outline] = await outlinesOf(other, known, [], models);
		if (shareIn(outline, covered) > mostCovered) continue;
		for (const [at, share] of outline.shares.entries())
			stay[at] = Math.max(
				stay[at] as number,
				Math.min(share, 1 - (covered.shares[at] as number)),
			);
	}
	return stay.some((share) => share > 0.5)
		? refineMask(known.picture, { ...size, shares: stay }, doubt)
		: undefined;
}
