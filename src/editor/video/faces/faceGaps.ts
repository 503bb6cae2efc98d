import {
	apart,
	type FacePlace,
	type FaceTrail,
} from "../../../../engine/models/filmFaces/faceTrails.ts";

/** Where a face is lost, its place goes on for at least so long, unless the shot ends. */
const leastCareSec = 0.2;
/** Somebody who turns away or walks through the dark is found again so soon … */
const longestGapSec = 1.5;
/** … and so near to where they were, in sizes of their face. */
const farthestInFaces = 2;
/** On the way, what hides them is so many times larger: nobody knows how they went. */
const roomOnWay = 1.4;

/** Whether a face is lost, or not noticed yet, at an end of its trail: in the middle of the picture and of its shot. */
export const isLostAt = ([sec, x, y]: FacePlace, seenSec: number): boolean =>
	Math.min(x, y, 1 - x, 1 - y) > 0 && Math.abs(sec - seenSec) > leastCareSec;

/** Where those are who were seen before and after a short gap: one trail for each. */
export function waysThroughGaps(trails: readonly FaceTrail[]): FacePlace[][] {
	return trails.flatMap(({ places, seenSec }) => {
		const last = places.at(-1);
		if (!last || !isLostAt(last, seenSec[1])) return [];
		const next = trails
			.flatMap(({ places: [first], seenSec: [sec] }) =>
				first && isLostAt(first, sec) ? [first] : [],
			)
			.filter(
				(first) =>
					first[0] > last[0] &&
					first[0] - last[0] < longestGapSec &&
					apart(last, first) < farthestInFaces,
			)
			.sort((one, other) => apart(last, one) - apart(last, other))[0];
		if (!next) return [];
		const w = roomOnWay * Math.max(last[3], next[3]);
		const h = roomOnWay * Math.max(last[4], next[4]);
		const on = ([sec, x, y]: FacePlace): FacePlace => [sec, x, y, w, h];
		return [[on(last), on(next)]];
	});
}
