import type {
	FacePlace,
	FaceTrail,
	FollowedFaces,
	Span,
} from "../../../../engine/models/filmFaces/faceTrails.ts";
import {
	asMap,
	maps,
	numbersOf,
	optional,
	required,
	type StoredMap,
} from "../../../project/storedFields.ts";

/**
 * What was found out about a film's faces, as it was stored. It fails for anything else: who is
 * hidden by it must stay so.
 */
export function followedFacesOf(stored: unknown): FollowedFaces {
	const map = asMap(stored);
	const spans = required(map, "spans", "list").map(spanOf);
	required(map, "trails", "list");
	return { spans, trails: maps(map, "trails").map(trailOf) };
}

const spanOf = (stored: unknown): Span => {
	const [from, to] = numbersOf(stored, 2) as [number, number];
	if (to < from) throw new TypeError("A span ends before it begins");
	return [from, to];
};

function trailOf(map: StoredMap, at: number, { length }: unknown[]): FaceTrail {
	const places = required(map, "places", "list").map(
		(place) => numbersOf(place, 5) as unknown as FacePlace,
	);
	const after = optional(map, "after", "list") && numbersOf(map.after);
	// Whoever looks for what is behind several goes on from there, and must come to an end.
	const end = after && after.length > 1 ? at : length;
	const isTrail = (other: number) =>
		Number.isInteger(other) && other >= 0 && other < end;
	if (!places.length || after?.some((other) => !isTrail(other)))
		throw new TypeError("A trail leads nowhere");
	return {
		places,
		seenSec: numbersOf(map.seenSec, 2) as unknown as Span,
		...(optional(map, "isHead", "flag") && { isHead: true }),
		...(after && { after }),
	};
}
