import { type DetectedFace, overlap } from "./detectFaces.ts";
import {
	distance,
	goneOn,
	placeOf,
	type Sighting,
	withoutGuesses,
} from "./facePlaces.ts";
import {
	type FacePlace,
	type FaceTrail,
	type Span,
	withoutNeedless,
} from "./faceTrails.ts";

/** One picture of a film, and what can be asked about it. Places are in its pixels. */
export interface Scene {
	timeSec: number;
	/** All faces that surely are some. */
	findFaces(): Promise<DetectedFace[]>;
	/** What may be one where it is expected. */
	findFacesNear(face: DetectedFace): Promise<DetectedFace[]>;
	/** Takes in how a head looks. */
	likenessOf(face: DetectedFace): HeadSearch;
	close(): void;
}

/** Finds a head again by its looks, near to its last place. */
type HeadSearch = (
	scene: Scene,
	last: DetectedFace,
) => DetectedFace | undefined;

interface Following {
	sightings: Sighting[];
	find: HeadSearch;
	/** Who may hide it now. */
	hiddenBy: Set<Following>;
	after?: Following[];
	isOver: boolean;
}

/** So long a head is followed by its looks that shows no face: other things are soon taken for it. */
const turnedSec = 1.2;
/** What is less of a face may be another part of a head that is known already. */
const doubtful = 0.15;
/** Before a face is noticed, and after it is gone, its place stays hidden for so long. */
const careSec = 0.25;
/** Less than a picture is seen, and more than what times are rounded by. */
const momentSec = 2e-3;
/** So many of the latest scenes are kept: a face may have been there before it was noticed. */
const mostKept = 24;

/** Follows all faces of a film from scene to scene. */
export class FaceFollower {
	readonly #all: Following[] = [];
	#kept: Scene[] = [];
	/** When another shot began. */
	readonly #cutsSec: number[] = [];

	get #active(): Following[] {
		return this.#all.filter(({ isOver }) => !isOver);
	}

	/** How far, in its own sizes, the quickest face has moved since the scene before. */
	get pace(): number {
		const paces = this.#active.map(({ sightings }) => {
			const [before, now] = sightings.slice(-2);
			return before && now ? distance(before.face, now.face) : 1;
		});
		return Math.max(0, ...paces);
	}

	async next(scene: Scene, isCut: boolean): Promise<void> {
		if (isCut) this.#cut(scene);
		const expected = new Map(
			this.#active.map((each) => [each, expectedFace(each, scene.timeSec)]),
		);
		const surely = await scene.findFaces();
		const found = [...surely];
		for (const face of expected.values()) {
			if (found.some((other) => isSame(face, other))) continue;
			for (const other of await scene.findFacesNear(face))
				if (!found.some((known) => distance(known, other) < 0.5))
					found.push(other);
		}
		const seen = nearestOf(expected, found);
		for (const [each, face] of expected)
			if (!seen.has(each)) this.#miss(each, face, scene, seen);
		for (const [each, face] of seen) this.#see(each, face, scene);
		const known = new Set(seen.values());
		for (const face of surely)
			if (!known.has(face)) await this.#begin(face, scene);
		this.#kept.push(scene);
		if (this.#kept.length > mostKept) this.#kept.shift()?.close();
	}

	/** The last scene is still to be seen. */
	stay(timeSec: number): void {
		for (const { sightings } of this.#active)
			sightings.push({ ...(sightings.at(-1) as Sighting), timeSec });
	}

	close(): void {
		for (const scene of this.#kept) scene.close();
		this.#kept = [];
	}

	/** What is known by now of the time between two moments, in fractions of the picture. */
	trails(
		picture: { width: number; height: number },
		[fromSec, toSec]: Span,
	): FaceTrail[] {
		return this.#all.map((following) => {
			const sightings = withoutGuesses(following.sightings);
			const places = sightings.map((sighting, at) =>
				placeOf(sighting, sightings[at - 1], sightings[at + 1], picture),
			);
			const [first, last] = [places[0], places.at(-1)] as [
				FacePlace,
				FacePlace,
			];
			const [from, to] = this.#shotAt(first[0]);
			const start = Math.max(fromSec, from, first[0] - careSec);
			const end = Math.min(toSec, to, last[0] + careSec);
			const seen = sightings.filter(({ isSeen }) => isSeen);
			return {
				places: withoutNeedless([
					goneOn(first, places[1], Math.min(start, first[0])),
					...places,
					goneOn(last, places.at(-2), Math.max(end, last[0])),
				]),
				seenSec: [seen[0]?.timeSec ?? start, seen.at(-1)?.timeSec ?? end],
				...(seen.every(({ face }) => face.certainty < doubtful) && {
					isHead: true,
				}),
				after: following.after?.map((each) => this.#all.indexOf(each)),
			};
		});
	}

	#shotAt(timeSec: number): Span {
		const from = this.#cutsSec.findLast((cut) => cut <= timeSec + momentSec);
		const to = this.#cutsSec.find((cut) => cut > timeSec + momentSec);
		return [from ?? -1e9, (to ?? 1e9) - momentSec];
	}

	/** Nobody goes on into another shot, nor comes from the one before. */
	#cut({ timeSec }: Scene): void {
		for (const each of this.#active) each.isOver = true;
		this.#cutsSec.push(timeSec);
		this.close();
	}

	#see(each: Following, face: DetectedFace, scene: Scene): void {
		const { timeSec } = scene;
		if (!each.hiddenBy.size) {
			each.sightings.push({ timeSec, face, isSeen: true });
			each.find = scene.likenessOf(face);
			return;
		}
		// One was behind the other: which of them this is can't be told any more.
		const maybe = [each, ...each.hiddenBy];
		for (const one of maybe) {
			if (one.isOver) continue;
			one.isOver = true;
			const place = one === each ? face : one.sightings.at(-1)?.face;
			if (place) this.#follow(place, scene).after = maybe;
		}
	}

	#miss(
		each: Following,
		expected: DetectedFace,
		scene: Scene,
		seen: ReadonlyMap<Following, DetectedFace>,
	): void {
		const { sightings, find } = each;
		const { timeSec } = scene;
		const last = (sightings.at(-1) as Sighting).face;
		const seenSec = sightings.findLast(({ isSeen }) => isSeen)?.timeSec ?? 0;
		const head = find(scene, last);
		each.isOver = !head || timeSec - seenSec > turnedSec;
		if (each.isOver) return;
		for (const [other, face] of seen)
			if (overlap(face, expected) > 0.3) each.hiddenBy.add(other);
		sightings.push({ timeSec, face: head as DetectedFace, isSeen: false });
	}

	#follow(face: DetectedFace, scene: Scene): Following {
		const { timeSec } = scene;
		const following: Following = {
			sightings: [{ timeSec, face, isSeen: true }],
			find: scene.likenessOf(face),
			hiddenBy: new Set(),
			isOver: false,
		};
		this.#all.push(following);
		return following;
	}

	/** Follows a new face, also back to where it came from. */
	async #begin(face: DetectedFace, scene: Scene): Promise<void> {
		const near = face.certainty < doubtful ? 1.3 : 0.5;
		const known = this.#active.find(
			({ sightings }) =>
				distance((sightings.at(-1) as Sighting).face, face) < near,
		);
		if (known) {
			const last = known.sightings.at(-1) as Sighting;
			if (!last.isSeen) Object.assign(last, { face, isSeen: true });
			return;
		}
		const following = this.#follow(face, scene);
		const { sightings, find } = following;
		let last = face;
		let guesses = 0;
		for (const past of this.#kept.toReversed()) {
			const { timeSec } = past;
			const near = await past.findFacesNear(last);
			const seen = near.find((other) => isSame(last, other));
			const before = seen ?? find(past, last);
			if (!before) return;
			last = before;
			if (!seen) guesses++;
			const known = seen && this.#whoWasAt(seen, timeSec, following);
			if (known) {
				// It was only lost for a moment, and is not where it was then any more.
				if (guesses < 3) {
					following.after = [known];
					known.isOver = true;
					known.sightings = known.sightings.filter(
						(sighting) => sighting.isSeen || sighting.timeSec <= timeSec,
					);
				}
				return;
			}
			sightings.unshift({ timeSec, face: last, isSeen: seen !== undefined });
		}
	}

	#whoWasAt(
		face: DetectedFace,
		timeSec: number,
		newOne: Following,
	): Following | undefined {
		return this.#all.find(
			(each) =>
				each !== newOne &&
				each.sightings.some(
					(sighting) =>
						sighting.timeSec === timeSec &&
						sighting.isSeen &&
						overlap(sighting.face, face) > 0.5,
				),
		);
	}
}

/** Each face goes to whom it is nearest to. */
function nearestOf(
	expected: ReadonlyMap<Following, DetectedFace>,
	found: readonly DetectedFace[],
): Map<Following, DetectedFace> {
	const pairs = [...expected].flatMap(([each, face]) =>
		found
			.filter((other) => isSame(face, other))
			.map((other) => ({ each, other, apart: distance(face, other) })),
	);
	const nearest = new Map<Following, DetectedFace>();
	const taken = new Set<DetectedFace>();
	for (const { each, other } of pairs.sort((a, b) => a.apart - b.apart)) {
		if (nearest.has(each) || taken.has(other)) continue;
		nearest.set(each, other);
		taken.add(other);
	}
	return nearest;
}

function isSame(a: DetectedFace, b: DetectedFace): boolean {
	return distance(a, b) < 0.7 && Math.abs(Math.log(a.width / b.width)) < 0.6;
}

/** Faces go on as they have just moved. */
function expectedFace({ sightings }: Following, timeSec: number): DetectedFace {
	const [before, last] = sightings.slice(-2);
	const known = last ?? (before as Sighting);
	if (!before || !last) return known.face;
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
