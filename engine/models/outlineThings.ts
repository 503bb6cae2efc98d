import type { RoughMask } from "../mask/refineMask.ts";
import { drawnSize } from "./drawnSize.ts";
import type { Models, OnLoading } from "./models.ts";
import { answersAt, featuresOf } from "./objectAt.ts";
import type { Place } from "./piecesAround.ts";
import { type Head, headsIn } from "./withHeads.ts";
import { withPieces } from "./withPieces.ts";

/** How large the answers are. */
const side = 256;
/** So far below somebody's face the chest is, in lengths of a face … */
const chestBelow = 1.4;
/** … unless somebody else's head is this near to it. */
const ownRoom = 1.2;

/** Lets a subject end where its people and things do. */
export async function outlineThings(
	picture: ImageBitmap,
	subject: RoughMask,
	models: Models,
	onLoading?: OnLoading,
): ReturnType<typeof withPieces> {
	const features = await featuresOf(picture, models, onLoading);
	const heads = await headsIn(picture, models);
	const people = heads.map((head) => placesOf(head, heads, picture));
	return withPieces(subject, drawnSize(picture, side), people, (places) =>
		answersAt(picture, features, places, [], models),
	);
}

/** Somebody is whoever has this face and, if it can be seen, this chest. */
function placesOf(
	head: Head,
	all: readonly Head[],
	{ width, height }: ImageBitmap,
): Place[] {
	const { centre, length, cos, sin } = head;
	const chest = {
		x: centre.x - sin * chestBelow * length,
		y: centre.y + cos * chestBelow * length,
	};
	const isCovered = all.some(
		(other) =>
			other !== head &&
			Math.hypot(chest.x - other.centre.x, chest.y - other.centre.y) <
				ownRoom * other.length,
	);
	const isInside =
		chest.x > 0 && chest.y > 0 && chest.x < width && chest.y < height;
	return [centre, ...(isInside && !isCovered ? [chest] : [])].map(
		({ x, y }) => ({ x: x / width, y: y / height }),
	);
}
