/*
 * Where the faces of a film are, as a file keeps it and the compositor reads it.
 */

/** Centre and size in fractions of the picture, at a time of the film. */
export type FacePlace = readonly [
	timeSec: number,
	cx: number,
	cy: number,
	w: number,
	h: number,
];

/** One face for as long as it can be followed; between its places it moves evenly. */
export interface FaceTrail {
	places: readonly FacePlace[];
	/** When it was really there; its places go on a little longer, to be on the safe side. */
	seenSec: readonly [from: number, to: number];
	/** It never showed a face: where the head of somebody is can only be guessed. */
	isHead?: boolean;
	/** It is one of these: they came too close to each other to be told apart afterwards. */
	after?: readonly number[];
}

export type Span = readonly [fromSec: number, toSec: number];

/** The faces of a film, as far as it was looked at. */
export interface FollowedFaces {
	/** In the order of time, with unknown time between them. */
	spans: readonly Span[];
	trails: readonly FaceTrail[];
}

/** Whether all faces between two moments are known. */
export const covers = ({ spans }: FollowedFaces, [from, to]: Span) =>
	spans.some(
		([start, end]) => start <= from + closeSec && end >= to - closeSec,
	);

/** What lies closer together is the same moment. */
const closeSec = 0.2;

/** Puts together what was found out about parts of a film that touch each other. */
export function joinFollowed(parts: readonly FollowedFaces[]): FollowedFaces {
	const spans: Span[] = [];
	const trails: FaceTrail[] = [];
	const inOrder = parts
		.filter(({ spans }) => spans.length)
		.toSorted((a, b) => (a.spans[0]?.[0] ?? 0) - (b.spans[0]?.[0] ?? 0));
	for (const part of inOrder) {
		const before = [...trails];
		for (const [from, to] of part.spans) {
			const last = spans.at(-1);
			if (last && from - last[1] < 0.01) spans.splice(-1, 1, [last[0], to]);
			else spans.push([from, to]);
		}
		const [start = 0] = part.spans[0] ?? [];
		for (const trail of part.trails) {
			const known =
				trail.seenSec[0] - start < closeSec
					? before.findIndex((other) => goesOnAs(other, trail, start))
					: -1;
			const after = trail.after?.map((at) => at + before.length);
			trails.push({ ...trail, after: known < 0 ? after : [known] });
		}
	}
	return { spans, trails };
}

function goesOnAs(before: FaceTrail, next: FaceTrail, timeSec: number) {
	if (before.seenSec[1] < timeSec - 2 * closeSec) return false;
	const from = placeAt(before.places, timeSec);
	const to = placeAt(next.places, timeSec);
	return from !== undefined && to !== undefined && apart(from, to) < 0.5;
}

/** How far the middles of two faces are from each other, in sizes of the larger one. */
export const apart = (a: FacePlace, b: FacePlace) =>
	Math.hypot(
		(a[1] - b[1]) / Math.max(a[3], b[3]),
		(a[2] - b[2]) / Math.max(a[4], b[4]),
	);

/** A picture is given out for times that are as good as its own. */
const roundingSec = 0.001;

/** None before the first place and after the last one. */
export function placeAt(
	places: readonly FacePlace[],
	askedSec: number,
): FacePlace | undefined {
	const first = places[0];
	const last = places.at(-1);
	if (!first || !last) return undefined;
	const timeSec = Math.min(Math.max(askedSec, first[0]), last[0]);
	if (Math.abs(timeSec - askedSec) > roundingSec) return undefined;
	let [low, high] = [0, places.length - 1];
	while (high - low > 1) {
		const middle = (low + high) >> 1;
		if ((places[middle] as FacePlace)[0] <= timeSec) low = middle;
		else high = middle;
	}
	return between(places[low] as FacePlace, places[high] as FacePlace, timeSec);
}

function between(from: FacePlace, to: FacePlace, timeSec: number): FacePlace {
	const length = to[0] - from[0];
	const share = length > 0 ? (timeSec - from[0]) / length : 0;
	const mix = (at: 1 | 2 | 3 | 4) => from[at] + (to[at] - from[at]) * share;
	return [timeSec, mix(1), mix(2), mix(3), mix(4)];
}

/** Leaves out the places that lie, as good as exactly, on the way between others. */
export function withoutNeedless(places: readonly FacePlace[]): FacePlace[] {
	const kept = places.slice(0, 1);
	for (let from = 0; from < places.length - 1; ) {
		let to = from + 1;
		while (to + 1 < places.length && isStraight(places, from, to + 1)) to++;
		kept.push(places[to] as FacePlace);
		from = to;
	}
	return kept;
}

/** So far, in face widths, a face may be from where it is said to be. */
const mostAside = 0.02;

function isStraight(
	places: readonly FacePlace[],
	from: number,
	to: number,
): boolean {
	const [start, end] = [places[from], places[to]] as [FacePlace, FacePlace];
	return places.slice(from + 1, to).every((place) => {
		const guess = between(start, end, place[0]);
		return ([1, 2, 3, 4] as const).every(
			(at) => Math.abs(guess[at] - place[at]) < mostAside * place[3],
		);
	});
}
