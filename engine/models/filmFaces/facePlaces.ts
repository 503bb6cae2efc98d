import type { Size } from "../../render/placement.ts";
import type { DetectedFace } from "../answers/detectedFace.ts";
import { distance } from "../answers/detectedFace.ts";
import type { FacePlace } from "./faceTrails.ts";

/** Where a face was at a moment, in pixels of the picture. */
export interface Sighting {
	timeSec: number;
	face: DetectedFace;
	/** By what it is known: its face, a head that looks just the same, or one that may be it. */
	by: "face" | "looks" | "guess";
}

/** Between two looks at a face that follow each other soon, it was on its way. */
const onItsWaySec = 0.6;
/** By its looks alone a head is followed for so long, or for as long as it has shown a face. */
const leastSeenSec = 0.2;

/**
 * Without guesses that what was seen later has made needless, and without those before and after
 * all that was seen: somebody else may be there then, or nobody. A wall that was taken for a face
 * once looks the same for ever.
 */
export function withoutGuesses(sightings: readonly Sighting[]): Sighting[] {
	const isSeen = ({ by }: Sighting) => by === "face";
	const first = sightings.find(isSeen)?.timeSec ?? 0;
	const last = sightings.findLast(isSeen)?.timeSec ?? 0;
	const trustedSec = Math.max(leastSeenSec, last - first);
	return sightings.filter(({ timeSec, by }, at) => {
		if (by === "face") return true;
		const beyond = Math.max(first - timeSec, timeSec - last);
		if (by === "looks") return beyond < trustedSec;
		const before = sightings.slice(0, at).findLast(isSeen);
		const next = sightings.slice(at).find(isSeen);
		return before && next && next.timeSec - before.timeSec > onItsWaySec;
	});
}

/** How much of a face the picture shows; the rest lies beyond its edge. */
export function shownShare(
	{ centre, width, height }: DetectedFace,
	picture: Size,
): number {
	const share = (middle: number, size: number, length: number) =>
		Math.max(
			0,
			Math.min(length, middle + size / 2) - Math.max(0, middle - size / 2),
		) / size;
	return (
		share(centre.x, width, picture.width) *
		share(centre.y, height, picture.height)
	);
}

/** What hides a face changes its size no quicker than this lets it, so that it stays calm. */
const calmSec = { usual: 0.25, most: 0.4, mean: 0.3 };
/** Of several looks within so short a time, their mean is nearer to the truth. */
const sameTimeSec = 0.2;

/**
 * What has to be hidden so that nobody knows the face: with its forehead, chin and ears, and
 * with some room, for no single look tells its place exactly.
 */
export function placesOf(
	sightings: readonly Sighting[],
	picture: Size,
): FacePlace[] {
	const centres = sightings.map((sighting, at) => {
		const all = around(sightings, at, sameTimeSec);
		const weightOf = ({ timeSec }: Sighting) =>
			1 - Math.abs(timeSec - sighting.timeSec) / (1.25 * sameTimeSec);
		const sum = all.reduce((sum, one) => sum + weightOf(one), 0);
		const mean = (axis: "x" | "y") =>
			all.reduce((sum, one) => sum + weightOf(one) * one.face.centre[axis], 0) /
			sum;
		return { x: mean("x"), y: mean("y") };
	});
	const needed = sightings.map(({ timeSec, face, by }, at) => {
		const before = sightings[at - 1];
		const { x, y } = centres[at] as { x: number; y: number };
		const aside = Math.hypot(x - face.centre.x, y - face.centre.y);
		const moved =
			before && timeSec - before.timeSec < onItsWaySec
				? Math.min(1, distance(face, before.face))
				: 0;
		// Single looks are wrong about a face's size now and then.
		const widths = near(sightings, at, calmSec.usual)
			.map(({ face }) => face.width)
			.sort((a, b) => a - b);
		const width = widths[widths.length >> 1] as number;
		const room = moved / 4 + Math.min((2 * aside) / width, mostWider);
		return { timeSec, size: width * (1 + room) * (by === "guess" ? 1.2 : 1) };
	});
	const most = needed.map(({ timeSec }, at) => ({
		timeSec,
		size: Math.max(...near(needed, at, calmSec.most).map(({ size }) => size)),
	}));
	return sightings.map(({ timeSec, face }, at) => {
		const all = near(most, at, calmSec.mean);
		const size = all.reduce((sum, { size }) => sum + size, 0) / all.length;
		const { x, y } = centres[at] as { x: number; y: number };
		const tilt = Math.abs(Math.sin(face.angle));
		return [
			rounded(timeSec),
			rounded(x / picture.width),
			rounded(y / picture.height),
			rounded((size * (1.05 + 0.2 * tilt)) / picture.width),
			rounded((size * (1.25 - 0.2 * tilt)) / picture.height),
		];
	});
}

/** What lies so near in time to the one at a place of the list. */
function near<T extends { timeSec: number }>(
	all: readonly T[],
	at: number,
	sec: number,
): T[] {
	let [from, to] = [at, at + 1];
	while (isNear(all[from - 1], all[at], sec)) from--;
	while (isNear(all[to], all[at], sec)) to++;
	return all.slice(from, to);
}

/** The same, as many before as after it. */
function around<T extends { timeSec: number }>(
	all: readonly T[],
	at: number,
	sec: number,
): T[] {
	let reach = 0;
	while (
		isNear(all[at - reach - 1], all[at], sec) &&
		isNear(all[at + reach + 1], all[at], sec)
	)
		reach++;
	return all.slice(at - reach, at + reach + 1);
}

const isNear = (
	one: { timeSec: number } | undefined,
	other: { timeSec: number } | undefined,
	sec: number,
) => one && other && Math.abs(one.timeSec - other.timeSec) < sec + 1e-3;

/** So long a movement is seen before it is believed to go on. */
const movementSec = 0.25;
/** Before a face is noticed, and after it is gone, its place stays hidden for so long. */
const careSec = 0.25;
/** Where it may have gone then widens what is hidden by so much of its size at most. */
const mostWider = 0.35;
/** Who is half out of the picture is gone after so long at the latest. */
const longestWaySec = 1.5;

/**
 * Where a face may have been before its first place, or may be after its last one: `places` go
 * inwards from there. Nothing is known beyond `limitSec`.
 */
export function goneOn(
	places: readonly FacePlace[],
	limitSec: number,
): FacePlace {
	const [sec, cx, cy, w, h] = places[0] as FacePlace;
	const since =
		places.find(([time]) => Math.abs(time - sec) >= movementSec) ??
		(places.at(-1) as FacePlace);
	const lengthSec = Math.abs(since[0] - sec) || Number.POSITIVE_INFINITY;
	const [toRight, down] = [
		(cx - since[1]) / lengthSec,
		(cy - since[2]) / lengthSec,
	];
	const mostSec = Math.abs(limitSec - sec);
	const towards = Math.sign(limitSec - sec);
	const goneSec = Math.min(leftAfter(cx, w, toRight), leftAfter(cy, h, down));
	if (goneSec < longestWaySec) {
		const after = Math.min(mostSec, Math.max(goneSec, careSec));
		return [
			sec + towards * after,
			rounded(cx + toRight * after),
			rounded(cy + down * after),
			w,
			h,
		];
	}
	const after = Math.min(mostSec, careSec);
	const within = (way: number, size: number) =>
		Math.max(-mostWider * size, Math.min(mostWider * size, way * after));
	const [x, y] = [within(toRight, w), within(down, h)];
	// From where it was seen to where it would be had it gone on like that.
	return [
		sec + towards * after,
		rounded(cx + x / 2),
		rounded(cy + y / 2),
		rounded(w + Math.abs(x)),
		rounded(h + Math.abs(y)),
	];
}

/** How long a face that is cut by the picture's side and moves there can still be seen. */
function leftAfter(centre: number, size: number, speed: number): number {
	const toSide = speed > 0 ? 1 - centre : centre;
	const isCut = toSide < 0.6 * size;
	return isCut && speed ? (toSide + 0.6 * size) / Math.abs(speed) : Infinity;
}

const rounded = (value: number) => Math.round(value * 1e4) / 1e4;
