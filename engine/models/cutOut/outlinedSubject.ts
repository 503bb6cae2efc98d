import type { Place } from "../../mask/parts/areas.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import type { Area, Size } from "../../render/placement.ts";
import { findThings, type NamedThing, person } from "../answers/findThings.ts";
import { outlinesAt } from "../answers/outlinesAt.ts";
import { featuresOf } from "../answers/pictureFeatures.ts";
import type { Models, OnLoading } from "../models.ts";
import { drawnSize } from "../pictures/drawnSize.ts";
import { headsIn } from "../subject/findHeads.ts";
import { asSeenFromNear } from "./asSeenFromNear.ts";
import { hairOf } from "./hairOf.ts";
import { isPassingBy } from "./isPassingBy.ts";
import { outlinedByPieces } from "./outlinedByPieces.ts";
import type { Piece } from "./pieceAtPlace.ts";
import { thingInArea } from "./thingInArea.ts";
import { withLooseEnds } from "./withLooseEnds.ts";
import { type PasserBy, withoutPassersBy } from "./withoutPassersBy.ts";
import { withoutWallBetween } from "./withoutWallBetween.ts";
import { withPottedPlants } from "./withPottedPlants.ts";

/** How large the answers are. */
const outlineSide = 256;
/** Each answer takes time. */
const mostThings = 12;
/** An end that was overlooked is no larger than that beside the rest: more would be somebody else's. */
const [hand, leg] = [0.02, 0.15];
/** Who has less of the subject around them is neither it nor in its way. */
const leastCoveredShare = 0.05;

/**
 * Lets a subject end where its people, animals and things do. `people` is where many looks from nearby
 * see somebody. `afar` is what stood out at first: legs that a closer look overlooks are there, too.
 */
export async function outlinedSubject(
	picture: ImageBitmap,
	subject: RoughMask,
	people: RoughMask | undefined,
	afar: RoughMask,
	models: Models,
	onLoading?: OnLoading,
): ReturnType<typeof outlinedByPieces> {
	// All are loaded together, so that their progress is one.
	await models.open(
		["onnxEfficientSam", "onnxEfficientSamMask", "onnxKinds"],
		onLoading,
	);
	const features = await featuresOf(picture, models);
	const size = drawnSize(picture, outlineSide);
	const likely = stretch(subject.shares, subject, size);
	const fromAfar = stretch(afar.shares, afar, size);
	const standsOut = likely.map((share, at) =>
		Math.max(share, fromAfar[at] as number),
	);
	const ask = outlinesAt.bind(undefined, picture, features);
	const things: (Piece & NamedThing)[] = [];
	const passersBy: PasserBy[] = [];
	const found = await findThings(picture, models);
	const near = found.filter(
		({ area }) => coveredIn(area, likely, size) > leastCoveredShare,
	);
	const heads = await headsIn(picture, models);
	const faces = heads.map(({ centre }) => ({
		x: centre.x / picture.width,
		y: centre.y / picture.height,
	}));
	for (const named of near.slice(0, mostThings)) {
		const { area, kind } = named;
		const thing = thingInArea(area, await ask(area, [], [], models), likely);
		if (!thing) continue;
		const isTaken = kind === person && thing.verdict > 0;
		if (isTaken && isPassingBy(thing.shares, size, area, faces))
			passersBy.push({ ...thing, area });
		else things.push({ ...named, ...thing });
	}
	const own = standsOut.map((share, at) =>
		passersBy.some(({ shares }) => (shares[at] as number) > 0.5) ? 0 : share,
	);
	for (const thing of things)
		if (thing.verdict > 0)
			thing.shares = withLooseEnds(
				thing.shares,
				own,
				size,
				thing.kind === person ? hand : leg,
			);
	const whole = withPottedPlants(subject, things, size);
	const left = withoutPassersBy(whole.subject, whole.things, passersBy, size);
	const hair = await hairOf(
		heads,
		picture,
		stretch(left.subject.shares, left.subject, size),
		size,
		left.things,
		(area) => ask(area, [], [], models),
	);
	const askAt = (place: Place) => ask(undefined, [place], [], models);
	const known = [...left.things, ...hair];
	const outlined = await outlinedByPieces(left.subject, size, known, askAt);
	if (!people) return outlined;
	const staying = withoutPassersBy(people, whole.things, passersBy, size);
	const whose = asSeenFromNear(outlined, staying.subject);
	return withoutWallBetween(picture, whose, size, left.things, heads);
}

/** How much of an area is covered. */
function coveredIn(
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
