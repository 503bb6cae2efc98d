import {
	apart,
	type FacePlace,
	type FollowedFaces,
	placeAt,
	type Span,
} from "../../../../engine/models/filmFaces/faceTrails.ts";
import { blurredFaces, type FaceBlurConfig } from "./faceChoice.ts";

/** Where a face is lost, its place goes on for at least so long, unless the shot ends. */
const leastCareSec = 0.2;

/**
 * When somebody whose face is blurred may be seen first, in seconds of the film: in the middle
 * of the picture it was lost, or not noticed before.
 */
export function firstLostSec(
	followed: FollowedFaces,
	config: FaceBlurConfig,
	[fromSec, toSec]: Span,
): number | undefined {
	const blurred = [...blurredFaces(followed, config)];
	const lost = blurred.flatMap((trail) => {
		const { places, seenSec, isHead } = trail;
		const [first, last] = [places[0], places.at(-1)];
		if (!first || !last || isHead) return [];
		const isLost = (edge: FacePlace, seen: number) => {
			const [sec, x, y] = edge;
			const isInPicture = Math.min(x, y, 1 - x, 1 - y) > 0;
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
			const care = Math.abs(sec - seen);
			return isInClip && isInPicture && care > leastCareSec && !isHidden;
		};
		return [
			isLost(first, seenSec[0]) ? first[0] : [],
			isLost(last, seenSec[1]) ? last[0] : [],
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
