import { isIn } from "../../mask/parts/areas.ts";
import { boundsOf } from "../../mask/parts/boundsOf.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { isVehicle } from "../answers/beings.ts";
import { findThings } from "../answers/findThings.ts";
import type { Answer } from "../answers/outlinesAt.ts";
import type { Models } from "../models.ts";
import { upClose } from "../pictures/upClose.ts";

/** Of a place on a wheel or a door the model says more surely than this that all of the car is meant, too. */
const leastSureOfVehicle = 0.83;
/** Parts of a vehicle are looked at with so much around them, by their longer side. */
const rooms = [0.15, 0.4];

/**
 * Whether a thing in the area of a vehicle is none of its parts, but lies in it: a bag in a boot.
 * `whole` is the most that a tap there may mean.
 */
export async function isCargo(
	thing: RoughMask,
	whole: Answer,
	picture: ImageBitmap,
	models: Models,
): Promise<boolean> {
	const bounds = boundsOf(thing);
	if (!bounds || whole.score > leastSureOfVehicle) return false;
	const area = {
		left: bounds.left / thing.width,
		top: bounds.top / thing.height,
		width: bounds.width / thing.width,
		height: bounds.height / thing.height,
	};
	for (const room of rooms) {
		const { part, middle } = upClose(picture, area, room);
		const seen = await findThings(part, models);
		if (seen.some((other) => isVehicle(other) && isIn(other.area, middle)))
			return false;
	}
	return true;
}
