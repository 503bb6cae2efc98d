import type { InferenceSession } from "onnxruntime-web/wasm";
import type { Picture } from "../../media/media.ts";
import { openMedia } from "../../media/openMedia.ts";
import { CutFinder } from "../cutFinder.ts";
import { drawSmall, giveBack } from "../drawSmall.ts";
import { findPeople } from "../findPeople.ts";
import { findThings, type NamedThing } from "../findThings.ts";
import type { Models } from "../models.ts";
import {
	type FacelessPerson,
	facelessPeople,
	headOf,
	notAmong,
	upperPartOf,
} from "./closeHeads.ts";
import { type DetectedFace, detectFaces, mergeFaces } from "./detectFaces.ts";
import { FaceFollower, type Scene } from "./faceFollower.ts";
import { meshOf } from "./faceMesh.ts";
import type { FollowedFaces, Span } from "./faceTrails.ts";
import { Likeness } from "./likeness.ts";

/** Longer pictures are made smaller: faces that are lost by that are not to be recognised. */
const longestSide = 768;
/** So often the film is looked at; more often while a face moves quickly, less while all are still. */
const stepSec = 1 / 12;
/** Looks from afar for new faces: how long the model sees the picture, and how often. */
const searches = [
	{ side: 256, everySec: 0.4 },
	{ side: 448, everySec: 1 },
	{ side: 704, everySec: 2.4 },
];
/** How often people are looked for who show no face, and while there are some. */
const headsEverySec = { usually: 1, unsure: 0.3 };
/** How large the picture is seen then, one after the other: in each size others are overlooked. */
const sizesForHeads = [0.8, 1] as const;
/** To tell them from others, faces are looked for as well. */
const searchForHeads = 448;
const reportMs = 700;
/** Cuts are looked for in each picture, or nearly each, which need not be large for that. */
const cutSearch = { everySec: 1 / 30, longestSide: 128 };

/**
 * Follows all faces through a part of a film, and tells again and again what is known so
 * far.
 */
export async function followFaces(
	film: Blob,
	[fromSec, toSec]: Span,
	models: Models,
	onFollowed: (faces: FollowedFaces) => void,
): Promise<FollowedFaces> {
	const [detector, mesh] = await models.open(["onnxBlazeFace", "onnxFaceMesh"]);
	const media = await openMedia(film, true);
	const pictures = media.pictures();
	if (!pictures) throw new Error("There are no pictures to look at.");
	const follower = new FaceFollower();
	const cuts = new CutFinder();
	// The first picture's large faces are told at once, the others one picture later.
	const searchedSec = searches.map(({ everySec }, at) =>
		at ? fromSec - everySec + 0.01 : Number.NEGATIVE_INFINITY,
	);
	let headsSec = searchedSec[1] as number;
	let headSearches = 0;
	let size = { width: 1, height: 1 };
	let shownSec = Number.NEGATIVE_INFINITY;
	let reported = 0;
	const known = (untilSec: number): FollowedFaces => ({
		spans: [[fromSec, untilSec]],
		trails: follower.trails(size, [fromSec, untilSec]),
	});
	try {
		let nextSec = fromSec;
		let decodedSec = Number.NEGATIVE_INFINITY;
		for (let sec = fromSec; sec < toSec; ) {
			const picture = await pictures.frameAt(sec);
			const isCut =
				picture.timeSec !== decodedSec && (await showsCut(picture, cuts));
			decodedSec = picture.timeSec;
			if (!isCut && sec < nextSec) {
				picture.close();
				sec = Math.min(nextSec, sec + cutSearch.everySec);
				continue;
			}
			const isStill = picture.timeSec === shownSec;
			const due = searches.filter(
				({ everySec }, at) =>
					sec - (searchedSec[at] as number) > everySec - 0.001,
			);
			if (isStill && !due.length) follower.stay(sec);
			else {
				const canvas = await drawSmall(picture, longestSide);
				size = canvas;
				const { usually, unsure } = headsEverySec;
				const withHeads =
					isCut ||
					sec - headsSec > (follower.unsure ? unsure : usually) - 0.001;
				if (withHeads) {
					headsSec = sec;
					headSearches++;
				}
				const heads = withHeads && {
					sizes: headSearches % 2 ? sizesForHeads : sizesForHeads.toReversed(),
					expected: isCut ? Number.POSITIVE_INFINITY : follower.unsure,
				};
				const sides = searches
					.filter(
						(search) =>
							isCut ||
							due.includes(search) ||
							(withHeads && search.side === searchForHeads),
					)
					.map((search) => {
						searchedSec[searches.indexOf(search)] = sec;
						return search.side;
					});
				// The first picture is shown from the start, where the sound begins before it.
				const timeSec = isStill
					? sec
					: Math.max(fromSec, Math.min(sec, picture.timeSec));
				const scene = new FilmScene(timeSec, canvas, { sides, heads }, models, [
					detector,
					mesh,
				]);
				await follower.next(scene, isCut);
			}
			shownSec = picture.timeSec;
			const knownSec = Math.min(sec, shownSec, toSec);
			picture.close();
			const { pace } = follower;
			nextSec = sec + stepSec * (pace > 0.25 ? 0.5 : pace < 0.05 ? 2 : 1);
			sec = Math.min(nextSec, sec + cutSearch.everySec);
			if (performance.now() - reported > reportMs) {
				onFollowed(known(knownSec));
				reported = performance.now();
			}
		}
		return known(toSec);
	} finally {
		follower.close();
		pictures.close();
		media.close();
	}
}

async function showsCut(picture: Picture, cuts: CutFinder): Promise<boolean> {
	const small = await drawSmall(picture, cutSearch.longestSide);
	const isCut = cuts.isCut(small);
	giveBack(small);
	return isCut;
}

interface Search {
	/** How long the picture is when new faces are looked for. */
	sides: readonly number[];
	/** For people who show none: how large it is then, until so many are found. */
	heads: false | { sizes: readonly number[]; expected: number };
}

class FilmScene implements Scene {
	readonly #detector: InferenceSession;
	readonly #mesh: InferenceSession;

	constructor(
		readonly timeSec: number,
		private readonly picture: OffscreenCanvas,
		private readonly search: Search,
		private readonly models: Models,
		[detector, mesh]: readonly [InferenceSession, InferenceSession],
	) {
		this.#detector = detector;
		this.#mesh = mesh;
	}

	async findFaces(): Promise<DetectedFace[]> {
		const { picture } = this;
		const { sides, heads: search } = this.search;
		if (!sides.length) return [];
		const { width, height } = picture;
		const whole = { centre: { x: width / 2, y: height / 2 }, width, height };
		const found: DetectedFace[] = [];
		for (const side of sides)
			found.push(
				...(await detectFaces(this.#detector, picture, whole, side, 0.5)),
			);
		const all = mergeFaces(found);
		const faces: DetectedFace[] = [];
		for (const face of all) if (await this.isFace(face)) faces.push(face);
		if (!search) return all;
		const heads = notAmong(await this.#findHeads(search, faces, all), faces);
		return [...heads, ...notAmong(all, heads)];
	}

	/** Of people up close whose faces can't be told. */
	async #findHeads(
		{ sizes, expected }: { sizes: readonly number[]; expected: number },
		faces: readonly DetectedFace[],
		maybe: readonly DetectedFace[],
	): Promise<DetectedFace[]> {
		const { picture, models } = this;
		const things: NamedThing[] = [];
		let somebody: FacelessPerson[] = [];
		for (const size of sizes) {
			things.push(...(await findThings(picture, models, undefined, size)));
			somebody = facelessPeople(things, faces, picture);
			if (somebody.length >= expected) break;
		}
		if (!somebody.length) return [];
		const people = await findPeople(picture, models);
		const heads: DetectedFace[] = [];
		for (const each of somebody) {
			const part = upperPartOf(each);
			const near = await detectFaces(this.#detector, picture, part, 160, 0.4);
			heads.push(headOf(each, [...maybe, ...near], people, picture));
		}
		return mergeFaces(heads);
	}

	async findFacesNear(face: DetectedFace): Promise<DetectedFace[]> {
		// What looks aside is only found from afar, and until then by its looks.
		if (face.isHead) return [];
		const { centre, width } = face;
		const side = 2.6 * width;
		const area = { centre, width: side, height: side };
		return detectFaces(this.#detector, this.picture, area, 96, 0.35);
	}

	async isFace(face: DetectedFace): Promise<boolean> {
		if (face.isHead) return true;
		if (face.certainty < 0.5) return false;
		const { certainty } = await meshOf(this.#mesh, this.picture, face);
		return certainty > 0.6;
	}

	likenessOf(face: DetectedFace) {
		const likeness = new Likeness(this.picture, face);
		return (scene: Scene, last: DetectedFace) =>
			likeness.find((scene as FilmScene).picture, last);
	}

	close(): void {
		giveBack(this.picture);
	}
}
