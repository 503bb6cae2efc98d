import type { Size } from "../../render/placement.ts";
import {
	type DetectedFace,
	distance,
	overlap,
} from "../answers/detectedFace.ts";
import {
	type Expected,
	expectedNow,
	isSame,
	isThere,
	nearestOf,
	steadied,
} from "./expectedFaces.ts";
import {
	goneOn,
	placesOf,
	type Sighting,
	shownShare,
	withoutGuesses,
} from "./facePlaces.ts";
import { type FaceTrail, type Span, withoutNeedless } from "./faceTrails.ts";
import type { KnownHead } from "./likeness.ts";

/** One picture of a film, and what can be asked about it. Places are in its pixels. */
export interface Scene {
	timeSec: number;
	picture: Size;
	/** All faces that surely are some; not every scene is searched, but each that ends a shot. */
	findFaces(isLast?: boolean): Promise<DetectedFace[]>;
	/** What may be one where it is expected. */
	findFacesNear(face: DetectedFace): Promise<DetectedFace[]>;
	/** Takes in how a head looks. */
	likenessOf(face: DetectedFace): HeadSearch;
	close(): void;
}

/** Finds a head again by its looks, near to a place. */
type HeadSearch = (scene: Scene, near: DetectedFace) => KnownHead | undefined;

interface Following {
	sightings: Sighting[];
	find: HeadSearch;
	/** How much of the face was in the picture when its looks were taken in. */
	shown: number;
	/** When there surely was a face, and not only something that looks like the head. */
	faceSec: Span;
	/** Who may hide it now. */
	hiddenBy: Set<Following>;
	after?: Following[];
	isOver: boolean;
}

/** So long a head is followed by its looks that shows no face: other things are soon taken for it. */
const turnedSec = 1.2;
/** What is less of a face may be another part of a head that is known already. */
const doubtfulCertainty = 0.15;
/** Who surely is there need not be asked for a face for so long. */
const restSec = 0.2;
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

	/** The same in a second. */
	get speed(): number {
		const speeds = this.#active.map(({ sightings }) => {
			const [before, now] = sightings.slice(-2);
			return before && now
				? distance(before.face, now.face) / (now.timeSec - before.timeSec)
				: 0;
		});
		return Math.max(0, ...speeds);
	}

	async next(scene: Scene, isCut: boolean): Promise<void> {
		if (isCut) {
			await this.endShot();
			this.#cutsSec.push(scene.timeSec);
		}
		const { timeSec } = scene;
		const expected = new Map(
			this.#active.map((each) => [
				each,
				expectedNow(each.sightings, timeSec, (near) => each.find(scene, near)),
			]),
		);
		const surely = await scene.findFaces();
		const found = [...surely];
		for (const [each, place] of expected) {
			if (found.some((other) => isThere(place, other))) continue;
			const isRested = place.isSure && timeSec - each.faceSec[1] < restSec;
			if (isRested || isGuess(each)) continue;
			const isElsewhere = place.head && distance(place.head, place.face) > 0.5;
			for (const near of [place.face, isElsewhere ? place.head : undefined])
				for (const other of near ? await scene.findFacesNear(near) : [])
					if (!found.some((known) => distance(known, other) < 0.5))
						found.push(other);
		}
		const seen = nearestOf(expected, found);
		for (const [each, place] of expected)
			if (!seen.has(each)) this.#miss(each, place, timeSec, seen);
		for (const [each, face] of seen)
			this.#see(each, face, scene, expected.get(each));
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

	/**
	 * Nobody goes on into another shot, nor comes from the one before, but somebody may have come
	 * since faces were looked for.
	 */
	async endShot(): Promise<void> {
		const last = this.#kept.pop();
		const faces = (await last?.findFaces(true)) ?? [];
		for (const face of faces) await this.#begin(face, last as Scene);
		last?.close();
		for (const each of this.#active) each.isOver = true;
		this.close();
	}

	close(): void {
		for (const scene of this.#kept) scene.close();
		this.#kept = [];
	}

	/** What is known by now of the time between two moments, in fractions of the picture. */
	trails(picture: Size, [fromSec, toSec]: Span): FaceTrail[] {
		// Who was guessed to be there only once may be a coat or a shadow.
		const all = this.#all.filter(
			(each) => !isGuess(each) || each.faceSec[1] > each.faceSec[0],
		);
		return all.map((following) => {
			const sightings = withoutGuesses(following.sightings);
			const places = placesOf(sightings, picture);
			const [from, to] = this.#shotAt(places[0]?.[0] ?? 0);
			const start = goneOn(places, Math.max(fromSec, from));
			const end = goneOn(places.toReversed(), Math.min(toSec, to));
			const seen = sightings.filter(({ by }) => by !== "guess");
			return {
				places: withoutNeedless([start, ...places, end]),
				seenSec: [seen[0]?.timeSec ?? start[0], seen.at(-1)?.timeSec ?? end[0]],
				...(isGuess(following) && { isHead: true }),
				after: following.after
					?.map((each) => all.indexOf(each))
					.filter((at) => at >= 0),
			};
		});
	}

	#shotAt(timeSec: number): Span {
		const from = this.#cutsSec.findLast((cut) => cut <= timeSec + momentSec);
		const to = this.#cutsSec.find((cut) => cut > timeSec + momentSec);
		return [from ?? -1e9, (to ?? 1e9) - momentSec];
	}

	#see(
		each: Following,
		seen: DetectedFace,
		scene: Scene,
		place?: Expected,
	): void {
		const { timeSec } = scene;
		const isLeaving = place && isCutMore(place, each, scene);
		const face = isLeaving ? place.face : steadied(seen, place);
		if (!each.hiddenBy.size) {
			each.sightings.push({ timeSec, face, by: "face" });
			each.faceSec = [each.faceSec[0], timeSec];
			if (!isLeaving) Object.assign(each, looksOf(face, scene));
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
		{ face, head, isSure }: Expected,
		timeSec: number,
		seen: ReadonlyMap<Following, DetectedFace>,
	): void {
		const lostSec = timeSec - each.faceSec[1];
		const isFollowed = isSure || !isGuess(each);
		each.isOver =
			!head || !isFollowed || lostSec > turnedSec * (isSure ? 2 : 1);
		if (!head || each.isOver) return;
		if (!isSure)
			for (const [other, there] of seen)
				if (overlap(there, face) > 0.3) each.hiddenBy.add(other);
		const by = isSure ? "looks" : "guess";
		each.sightings.push({ timeSec, face: head, by });
	}

	#follow(face: DetectedFace, scene: Scene): Following {
		const { timeSec } = scene;
		const following: Following = {
			sightings: [{ timeSec, face, by: "face" }],
			...looksOf(face, scene),
			faceSec: [timeSec, timeSec],
			hiddenBy: new Set(),
			isOver: false,
		};
		this.#all.push(following);
		return following;
	}

	/** Follows a new face, also back to where it came from. */
	async #begin(face: DetectedFace, scene: Scene): Promise<void> {
		const near = face.certainty < doubtfulCertainty ? 1.3 : 0.5;
		const known = this.#active.find(
			({ sightings }) =>
				distance((sightings.at(-1) as Sighting).face, face) < near,
		);
		if (known) {
			const last = known.sightings.at(-1) as Sighting;
			if (last.timeSec < scene.timeSec) this.#see(known, face, scene);
			else if (last.by === "guess") Object.assign(last, { face, by: "face" });
			return;
		}
		const following = this.#follow(face, scene);
		const { sightings, find } = following;
		let guesses = 0;
		for (const past of this.#kept.toReversed()) {
			const { timeSec } = past;
			const place = expectedNow(sightings.toReversed(), timeSec, (near) =>
				find(past, near),
			);
			const [last] = sightings as [Sighting];
			const there = last.by === "guess" ? last.face : place.face;
			const near = await past.findFacesNear(there);
			const seen = near.find((other) => isSame(there, other));
			const before =
				seen && !isCutMore(place, following, past) ? seen : place.head;
			if (!before) return;
			if (!seen) guesses++;
			const known = seen && this.#whoWasAt(seen, timeSec, following);
			if (known) {
				// It was only lost for a moment, and is not where it was then any more.
				if (guesses < 3) this.#goOn(known, following, timeSec);
				return;
			}
			const by = seen ? "face" : place.isSure ? "looks" : "guess";
			sightings.unshift({ timeSec, face: before, by });
			if (seen) following.faceSec = [timeSec, following.faceSec[1]];
		}
	}

	/** It was only lost for a moment, and is not where it seemed to be since then. */
	#goOn(known: Following, again: Following, lostSec: number): void {
		const isElsewhere = known.faceSec[1] > lostSec;
		const before = known.sightings.filter(
			({ timeSec, by }) => timeSec <= lostSec || (isElsewhere && by === "face"),
		);
		if (isElsewhere) {
			again.after = [known];
			Object.assign(known, { sightings: before, isOver: true });
			return;
		}
		const { find, shown, faceSec } = again;
		Object.assign(known, {
			sightings: [...before, ...again.sightings],
			find,
			shown,
			faceSec: [known.faceSec[0], faceSec[1]],
			isOver: false,
		});
		known.hiddenBy.clear();
		this.#all.splice(this.#all.indexOf(again), 1);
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
						sighting.by !== "guess" &&
						overlap(sighting.face, face) > 0.5,
				),
		);
	}
}

const looksOf = (face: DetectedFace, scene: Scene) => ({
	find: scene.likenessOf(face),
	shown: shownShare(face, scene.picture),
});

/**
 * Whether the picture's edge cuts off more of somebody than before. Detectors take what is left
 * for a smaller face further inside, but its looks tell where it goes.
 */
const isCutMore = (
	{ face, isSure }: Expected,
	{ shown }: Following,
	{ picture }: Scene,
) => isSure && shownShare(face, picture) < shown - 0.02;

/** Whether it never showed a face. */
const isGuess = ({ sightings }: Following) =>
	sightings.every(({ face }) => face.certainty < doubtfulCertainty);
