import {
	apart,
	type FacePlace,
	type FollowedFaces,
	placeAt,
	type Span,
} from "../../../../engine/models/filmFaces/faceTrails.ts";
import type { FaceBlurConfig } from "../../../project/clips/faceBlurConfig.ts";
import { blurredFaces } from "./faceChoice.ts";
import { isLostAt, waysThroughGaps } from "./faceGaps.ts";

/** So long after a face is lost, and before it is noticed, it is surely in sight. */
const bareSec = 0.15;

/**
 * When somebody whose face is blurred may be seen first, in seconds of the film: in the middle
 * of the picture it was lost, or not noticed before, and nobody knows where it was meanwhile.
 */
export function firstLostSec(
	followed: FollowedFaces,
	config: FaceBlurConfig,
	[fromSec, toSec]: Span,
): number | undefined {
	const blurred = [...blurredFaces(followed, config)];
	const gaps = waysThroughGaps(blurred);
	const lost = blurred.flatMap((trail) => {
		const { places, seenSec, isHead } = trail;
		const [first, last] = [places[0], places.at(-1)];
		if (!first || !last || isHead) return [];
		const isLost = (edge: FacePlace, seen: number) => {
			const [sec] = edge;
			const isInGap = gaps.some((ends) => ends.some(([end]) => end === sec));
			const isHidden = blurred.some(
				(other) =>
					other !== trail &&
					placeAt(other.places, sec) &&
					[sec, seen].some((time) => {
						const [one, two] = [other, trail].map(({ places }) =>
							placeAt(places, time),
						);
						return one && two && apart(one, two) < 1;
					}),
			);
			const isInClip = sec > fromSec && sec < toSec;
			return isInClip && isLostAt(edge, seen) && !isInGap && !isHidden;
		};
		return [
			isLost(first, seenSec[0]) ? Math.max(fromSec, first[0] - bareSec) : [],
			isLost(last, seenSec[1]) ? Math.min(toSec, last[0] + bareSec) : [],
		].flat();
	});
	return lost.length ? Math.min(...lost) : undefined;
}

/** Among so many at once, or beside faces so much smaller than the picture, others are overlooked. */
const crowd = { people: 6, width: 0.035 };

/** Whether a part of a film may show people whom nobody has found. */
export function mayMissSome(
	{ trails }: FollowedFaces,
	[fromSec, toSec]: Span,
): boolean {
	const seen = trails.filter(
		({ seenSec: [from, to] }) => from < toSec && to > fromSec,
	);
	return seen.some(({ isHead, places, seenSec: [timeSec] }) => {
		const width = placeAt(places, timeSec)?.[3] ?? 1;
		const together = seen.filter(
			({ seenSec: [from, to] }) => from <= timeSec && to >= timeSec,
		);
		return isHead || width < crowd.width || together.length >= crowd.people;
	});
}
