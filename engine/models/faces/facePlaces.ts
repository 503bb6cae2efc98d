import type { DetectedFace } from "./detectFaces.ts";
import type { FacePlace } from "./faceTrails.ts";

/** Where a face was at a moment, in pixels of the picture. */
export interface Sighting {
	timeSec: number;
	face: DetectedFace;
	/** Whether there was a face; else it is where its head is, or was last. */
	isSeen: boolean;
}

/** Between two looks at a face that follow each other soon, it was on its way. */
const onItsWaySec = 0.35;

/**
 * Without guesses that what was seen later has made needless, and without those before and after
 * all that was seen: somebody else may be there then, or nobody.
 */
export function withoutGuesses(sightings: readonly Sighting[]): Sighting[] {
	return sightings.filter(({ isSeen }, at) => {
		if (isSeen) return true;
		const before = sightings.slice(0, at).findLast(({ isSeen }) => isSeen);
		const next = sightings.slice(at).find(({ isSeen }) => isSeen);
		return before && next && next.timeSec - before.timeSec > onItsWaySec;
	});
}

/** In sizes of the larger one. */
export const distance = (a: DetectedFace, b: DetectedFace) =>
	Math.hypot(a.centre.x - b.centre.x, a.centre.y - b.centre.y) /
	Math.max(a.width, b.width);

/** Where a face may have been before its first place, or may be after its last one. */
export function goneOn(
	edge: FacePlace,
	next: FacePlace | undefined,
	timeSec: number,
): FacePlace {
	const [sec, cx, cy, w, h] = edge;
	const share = next ? (timeSec - sec) / (sec - next[0] || 1) : 0;
	const moved = (at: 1 | 2, size: number) => {
		const way = next ? (edge[at] - next[at]) * share : 0;
		return Math.max(-size, Math.min(size, way));
	};
	const [x, y] = [moved(1, w), moved(2, h)];
	// From where it was seen to where it would be had it gone on like that.
	return [
		...[timeSec, rounded(cx + x / 2), rounded(cy + y / 2)],
		...[rounded(w + Math.abs(x)), rounded(h + Math.abs(y))],
	] as unknown as FacePlace;
}

const rounded = (value: number) => Math.round(value * 1e4) / 1e4;

/**
 * What has to be hidden so that nobody knows the face: with its forehead, chin and ears, and
 * with some room, for no single look tells its place exactly.
 */
export function placeOf(
	{ timeSec, face, isSeen }: Sighting,
	before: Sighting | undefined,
	next: Sighting | undefined,
	picture: { width: number; height: number },
): FacePlace {
	const near = [before, next].flatMap((other) =>
		other && Math.abs(other.timeSec - timeSec) < onItsWaySec ? other.face : [],
	);
	const steady = Math.max(face.width, ...near.map(({ width }) => width));
	const moved = Math.max(0, ...near.map((other) => distance(face, other)));
	const { centre } = face;
	const [from = face, to = from] = near;
	const middle = {
		x: (centre.x + (from.centre.x + to.centre.x) / 2) / 2,
		y: (centre.y + (from.centre.y + to.centre.y) / 2) / 2,
	};
	// Between others it stands out: it may be where they say, or where it was seen.
	const aside = near.length < 2 ? centre : middle;
	const apart = Math.hypot(aside.x - centre.x, aside.y - centre.y);
	const size =
		(steady * (1 + Math.min(moved, 1) / 3) + 2 * apart) * (isSeen ? 1 : 1.25);
	const tilt = Math.abs(Math.sin(face.angle));
	return [
		rounded(timeSec),
		rounded(aside.x / picture.width),
		rounded(aside.y / picture.height),
		rounded((size * (1.05 + 0.2 * tilt)) / picture.width),
		rounded((size * (1.25 - 0.2 * tilt)) / picture.height),
	];
}
