import {
	apart,
	type FacePlace,
	type FaceTrail,
	type FollowedFaces,
	placeAt,
	type Span,
} from "../../../../engine/models/filmFaces/faceTrails.ts";
import type {
	FaceBlur,
	FaceBox,
} from "../../../../engine/protocol/faceBlur.ts";
import {
	type FaceBlurConfig,
	isEverybody,
	type PointedFace,
} from "../../../project/clips/faceBlurConfig.ts";
import { waysThroughGaps } from "./faceGaps.ts";

/** Somebody walks out of the picture, and somebody walks in: who knows whether it is the same? */
type Person = FaceTrail[];

/**
 * Which of a film's faces are blurred: those that the user has chosen, and all that may be
 * the same people. Only who was seen beside a chosen face is surely somebody else.
 */
export function blurredFaces(
	{ trails }: FollowedFaces,
	{ targetFaces, shownFaces = [] }: FaceBlurConfig,
): ReadonlySet<FaceTrail> {
	const people = peopleOf(trails);
	const chosen = pointedPeople(trails, people, targetFaces);
	const shown = pointedPeople(trails, people, shownFaces);
	// Nobody was left out on purpose: all are meant, also those who weren't in sight yet.
	const areAllMeant = targetFaces.every(({ time = 0 }) =>
		trailsInSight(trails, time).every((trail) => {
			const person = people.get(trail);
			return chosen.has(person) || shown.has(person);
		}),
	);
	const isBlurred = (trail: FaceTrail): boolean => {
		const person = people.get(trail) as Person;
		if (chosen.has(person)) return true;
		if (shown.has(person)) return false;
		if (areAllMeant) return true;
		const maybe = person.flatMap(({ after = [] }) =>
			after.length > 1 ? after : [],
		);
		if (maybe.length)
			return maybe.some((at) => {
				const earlier = trails[at] as FaceTrail;
				return people.get(earlier) === person || isBlurred(earlier);
			});
		return [...chosen].some((other) => !other || !wereTogether(person, other));
	};
	return new Set(chosen.size ? trails.filter(isBlurred) : []);
}

/**
 * When somebody whom the user has not chosen is blurred first, between two moments of the film:
 * it may be the same person.
 */
export function firstGuessedSec(
	followed: FollowedFaces,
	config: FaceBlurConfig,
	[fromSec, toSec]: Span,
): number | undefined {
	if (config.targetFaces.some(isEverybody)) return undefined;
	const { trails } = followed;
	const people = peopleOf(trails);
	const chosen = pointedPeople(trails, people, config.targetFaces);
	const blurred = [...blurredFaces(followed, config)];
	const same = blurred.filter((trail) => chosen.has(people.get(trail)));
	const inOrder = blurred.toSorted((a, b) => a.seenSec[0] - b.seenSec[0]);
	for (const trail of inOrder) {
		const [from, to] = trail.seenSec;
		if (same.includes(trail) || from >= toSec || to <= fromSec) continue;
		if (!same.some((other) => goesOn(other, trail)))
			return Math.max(from, fromSec);
		same.push(trail);
	}
	return undefined;
}

/** Whether a face comes into sight where another one is that is lost soon. */
function goesOn({ places }: FaceTrail, next: FaceTrail): boolean {
	const start = next.places[0] as FacePlace;
	const place = placeAt(places, start[0]);
	return place !== undefined && apart(place, start) < 1;
}

const pointedPeople = (
	trails: readonly FaceTrail[],
	people: ReadonlyMap<FaceTrail, Person>,
	faces: readonly PointedFace[],
): ReadonlySet<Person | undefined> =>
	new Set(
		faces.map((pointed) => {
			const trail = trailAt(trails, pointed);
			return trail && people.get(trail);
		}),
	);

/** Trails of which it is known that they go on as each other belong to one person. */
function peopleOf(trails: readonly FaceTrail[]): Map<FaceTrail, Person> {
	const people = new Map<FaceTrail, Person>();
	for (const trail of trails) {
		const [before, ...others] = trail.after ?? [];
		const known =
			before !== undefined && !others.length
				? people.get(trails[before] as FaceTrail)
				: undefined;
		const person = known ?? [];
		person.push(trail);
		people.set(trail, person);
	}
	return people;
}

/** The face that the user has pointed at, or meant. */
function trailAt(
	trails: readonly FaceTrail[],
	{ time = 0, cx, cy, w, h }: PointedFace,
): FaceTrail | undefined {
	const pointed: FacePlace = [time, cx, cy, w, h];
	const near = trails.flatMap((trail) => {
		const place = placeAt(trail.places, time);
		const distance = place ? apart(place, pointed) : 1;
		return distance < 0.6 ? { trail, distance } : [];
	});
	return near.sort((a, b) => a.distance - b.distance)[0]?.trail;
}

/** Points at the same people where they are seen in a part of the film, as far as they are. */
export function pointingWithin(
	{ trails }: FollowedFaces,
	[fromSec, toSec]: Span,
): (pointed: PointedFace) => PointedFace {
	const people = peopleOf(trails);
	return (pointed) => {
		const { time = 0 } = pointed;
		if (time >= fromSec && time <= toSec) return pointed;
		const trail = trailAt(trails, pointed);
		for (const { seenSec, places } of (trail && people.get(trail)) ?? []) {
			const from = Math.max(fromSec, seenSec[0]);
			const to = Math.min(toSec, seenSec[1]);
			const middle = (from + to) / 2;
			const place = from < to && placeAt(places, middle);
			if (!place) continue;
			const [, cx, cy, w, h] = place;
			return { cx, cy, w, h, time: middle };
		}
		return pointed;
	};
}

/** Places that are closer to each other than this are of one face. */
const sameFace = 0.5;

/** Of several that tell of the same face, the first. */
function trailsInSight(
	trails: readonly FaceTrail[],
	timeSec: number,
): FaceTrail[] {
	const seen: FacePlace[] = [];
	return trails.filter(({ seenSec: [from, to], places }) => {
		const place = placeAt(places, timeSec);
		const isThere = timeSec > from - 0.2 && timeSec < to + 0.2;
		if (
			!place ||
			!isThere ||
			seen.some((other) => apart(other, place) < sameFace)
		)
			return false;
		seen.push(place);
		return true;
	});
}

/** A face that the user can point at. */
export interface FaceInSight {
	box: FaceBox;
	isBlurred: boolean;
	/** Whether an earlier choice means the same face. */
	isMeantBy: (pointed: PointedFace) => boolean;
}

/** The faces that can be seen at a moment of the film. */
export function facesInSight(
	followed: FollowedFaces,
	config: FaceBlurConfig | undefined,
	timeSec: number,
): FaceInSight[] {
	const { trails } = followed;
	const people = peopleOf(trails);
	const blurred = config && blurredFaces(followed, config);
	return trailsInSight(trails, timeSec).map((trail) => {
		const place = placeAt(trail.places, timeSec) as FacePlace;
		const [, cx, cy, w, h] = place;
		return {
			box: { cx, cy, w, h },
			isBlurred: blurred?.has(trail) ?? false,
			isMeantBy: (pointed) => {
				const meant = trailAt(trails, pointed);
				return meant !== undefined && people.get(meant) === people.get(trail);
			},
		};
	});
}

/** As long as the user has not said how much. */
const usualStrength = 50;

/** The user points at a face: it is blurred from then on, or shown again. */
export function pointAtFace(
	config: FaceBlurConfig | undefined,
	{ box, isBlurred, isMeantBy }: FaceInSight,
	time: number | undefined,
): FaceBlurConfig | undefined {
	const others = (faces: readonly PointedFace[] = []) =>
		faces.filter((pointed) => !isMeantBy(pointed));
	const targetFaces = others(config?.targetFaces);
	const shownFaces = others(config?.shownFaces);
	const pointed = time === undefined ? box : { ...box, time };
	if (isBlurred) shownFaces.push(pointed);
	else targetFaces.push(pointed);
	if (!targetFaces.length) return undefined;
	const blurRadius = config?.blurRadius || usualStrength;
	return { ...config, blurRadius, targetFaces, shownFaces };
}

const wereTogether = (person: Person, other: Person) =>
	person.some((one) => other.some((two) => areApartAtOnce(one, two)));

/** Whether two faces were seen at the same time in different places, if only in one picture. */
function areApartAtOnce(one: FaceTrail, two: FaceTrail): boolean {
	const from = Math.max(one.seenSec[0], two.seenSec[0]);
	const to = Math.min(one.seenSec[1], two.seenSec[1]);
	return [0.25, 0.5, 0.75].some((share) => {
		if (to < from) return false;
		const time = from + (to - from) * share;
		const [a, b] = [placeAt(one.places, time), placeAt(two.places, time)];
		return a !== undefined && b !== undefined && apart(a, b) > sameFace;
	});
}

/** Covers all of the picture. */
const everywhere = [0.5, 0.5, 1.5, 1.5] as const;

/**
 * What the compositor blurs. Where nobody has looked for faces yet it is the whole picture:
 * nobody is ever shown who does not want to be.
 */
export function faceBlurOf(
	config: FaceBlurConfig,
	followed: FollowedFaces,
): FaceBlur {
	const { blurRadius, startTime, endTime } = config;
	const ends = [-1e9, ...followed.spans.flat(), 1e9];
	const unknown = ends.flatMap((end, at): FacePlace[][] => {
		// The moments at which the known ends belong to it, however they are rounded.
		const [from, to] = [end + 2e-3, (ends[at + 1] ?? end) - 2e-3];
		if (at % 2 || to <= from) return [];
		return [
			[
				[from, ...everywhere],
				[to, ...everywhere],
			],
		];
	});
	const blurred = [...blurredFaces(followed, config)];
	return {
		blurRadius,
		startTime,
		endTime,
		targetFaces: [],
		trails: [
			...blurred.map(({ places }) => places),
			...waysThroughGaps(blurred),
			...unknown,
		],
	};
}
