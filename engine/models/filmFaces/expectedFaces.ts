import type { DetectedFace } from "../answers/detectedFace.ts";
import { distance } from "../answers/detectedFace.ts";
import type { Sighting } from "./facePlaces.ts";
import type { KnownHead } from "./likeness.ts";

/** What is so much like a head as it was just before is that head. */
const unmistakableLikeness = 0.85;
/** So far from its head, in its sizes, a face may be seen. */
const mostAside = 0.35;

/** Where a face should be now. */
export interface Expected {
	face: DetectedFace;
	/** What looks like its head there, which may be something else. */
	head?: DetectedFace;
	/** Whether it is that head beyond doubt. */
	isSure: boolean;
}

/** Where somebody should be now who was seen before; `find` knows a head again near to a place. */
export function expectedNow(
	sightings: readonly Sighting[],
	timeSec: number,
	find: (near: DetectedFace) => KnownHead | undefined,
): Expected {
	const face = goingOn(sightings, timeSec);
	const last = sightings.at(-1) as Sighting;
	const found = find(last.by === "guess" ? last.face : face);
	const isSure = found !== undefined && found.likeness > unmistakableLikeness;
	return { face: isSure ? found.face : face, head: found?.face, isSure };
}

/** Detectors see a face a little beside its place now and then, most of all near to another one. */
export function steadied(seen: DetectedFace, place?: Expected): DetectedFace {
	if (!place?.isSure || !isThere(place, seen)) return seen;
	const { x, y } = place.face.centre;
	const { centre } = seen;
	return { ...seen, centre: { x: (x + centre.x) / 2, y: (y + centre.y) / 2 } };
}

/** Each face goes to whom it is nearest to. */
export function nearestOf<Somebody>(
	expected: ReadonlyMap<Somebody, Expected>,
	found: readonly DetectedFace[],
): Map<Somebody, DetectedFace> {
	const places = [...expected.values()];
	// Between two people there seems to be one more face.
	const isBetween = (face: DetectedFace) =>
		places.filter((place) => isSame(place.face, face)).length > 1;
	const pairs = [...expected].flatMap(([each, place]) =>
		found
			.filter((other) =>
				isBetween(other) ? isThere(place, other) : isSame(place.face, other),
			)
			.map((other) => ({ each, other, apart: distance(place.face, other) })),
	);
	const nearest = new Map<Somebody, DetectedFace>();
	const taken = new Set<DetectedFace>();
	for (const { each, other } of pairs.sort((a, b) => a.apart - b.apart)) {
		if (nearest.has(each) || taken.has(other)) continue;
		nearest.set(each, other);
		taken.add(other);
	}
	return nearest;
}

export const isThere = ({ face, isSure }: Expected, other: DetectedFace) =>
	isSame(face, other, isSure ? mostAside : undefined);

export const isSame = (a: DetectedFace, b: DetectedFace, farthest = 0.7) =>
	distance(a, b) < farthest && Math.abs(Math.log(a.width / b.width)) < 0.45;

/** Faces go on as they have just moved. */
function goingOn(
	sightings: readonly Sighting[],
	timeSec: number,
): DetectedFace {
	const [last, before] = sightings
		.filter(({ by }) => by !== "guess")
		.slice(-2)
		.reverse() as [Sighting, Sighting?];
	if (!before) return last.face;
	const share = Math.min(
		1,
		(timeSec - last.timeSec) / (last.timeSec - before.timeSec || 1),
	);
	const { x, y } = last.face.centre;
	return {
		...last.face,
		centre: {
			x: x + (x - before.face.centre.x) * share,
			y: y + (y - before.face.centre.y) * share,
		},
	};
}
