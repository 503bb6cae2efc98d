import type { RoughMask } from "../mask/refineMask.ts";
import { stretch } from "../mask/stretch.ts";
import type { Area, Size } from "../render/placement.ts";
import { drawnSize } from "./drawnSize.ts";
import { findThings } from "./findThings.ts";
import type { Models, OnLoading } from "./models.ts";
import { featuresOf } from "./objectAt.ts";
import { outlineOf } from "./outlineOf.ts";
import type { Piece } from "./pieceAt.ts";
import { thingIn } from "./thingIn.ts";
import { withPieces } from "./withPieces.ts";

/** How large the answers are. */
const side = 256;
/** Each answer takes time. */
const mostThings = 12;
/** Who has less of the subject around them is neither it nor in its way. */
const leastShare = 0.05;

/**
 * Lets a subject end where its people, animals and things do. `seen` tells which of them belong to it:
 * a closer look, as at heads, knows better where it ends, but makes everybody more important.
 */
export async function outlineThings(
	picture: ImageBitmap,
	subject: RoughMask,
	seen: RoughMask,
	models: Models,
	onLoading?: OnLoading,
): ReturnType<typeof withPieces> {
	// All are loaded together, so that their progress is one.
	await models.open(
		["onnxEfficientSam", "onnxEfficientSamMask", "onnxKinds"],
		onLoading,
	);
	const features = await featuresOf(picture, models);
	const size = drawnSize(picture, side);
	const likely = stretch(seen.shares, seen, size);
	const ask = outlineOf.bind(undefined, picture, features);
	const things: Piece[] = [];
	const found = await findThings(picture, models);
	const near = found.filter(
		({ area }) => shareIn(area, likely, size) > leastShare,
	);
	for (const { area } of near.slice(0, mostThings)) {
		const thing = thingIn(area, await ask(area, [], [], models), likely);
		if (thing) things.push(thing);
	}
	return withPieces(subject, size, things, (place) =>
		ask(undefined, [place], [], models),
	);
}

/** How much of an area is covered. */
function shareIn(
	{ left, top, width, height }: Area,
	covered: Float32Array,
	size: Size,
): number {
	const [right, bottom] = [
		(left + width) * size.width,
		(top + height) * size.height,
	];
	let [sum, all] = [0, 0];
	for (let y = Math.floor(top * size.height); y < bottom; y++)
		for (let x = Math.floor(left * size.width); x < right; x++, all++)
			sum += covered[y * size.width + x] as number;
	return sum / Math.max(1, all);
}
