import { isIn } from "../../mask/parts/areas.ts";
import { isBeing } from "../answers/beings.ts";
import { findThings, type NamedThing, person } from "../answers/findThings.ts";
import type { Models } from "../models.ts";
import type { Picture } from "../pictures/modelPicture.ts";
import { upClose } from "../pictures/upClose.ts";

/** Whoever is less likely may be a pet that sits like somebody. */
const surelySomebody = 0.5;
/** Then they are looked at again, with so much around them by their longer side. */
const rooms = [0.3, 0.6];

/**
 * What is in a picture, without pets that were taken for people. Only where there are animals
 * anybody is in doubt, and whoever is somebody for one closer look stays.
 */
export async function withoutPets(
	picture: Picture,
	things: readonly NamedThing[],
	models: Models,
): Promise<NamedThing[]> {
	const isPerson = ({ kind }: NamedThing) => kind === person;
	if (!things.some((thing) => isBeing(thing) && !isPerson(thing)))
		return [...things];
	const left: NamedThing[] = [];
	for (const thing of things) {
		let isSure = !isPerson(thing) || thing.likelihood > surelySomebody;
		for (const room of isSure ? [] : rooms) {
			const { part, middle } = upClose(picture, thing.area, room);
			isSure ||= (await findThings(part, models)).some(
				(seen) =>
					isPerson(seen) &&
					seen.likelihood > surelySomebody &&
					isIn(seen.area, middle),
			);
		}
		if (isSure) left.push(thing);
	}
	return left;
}
