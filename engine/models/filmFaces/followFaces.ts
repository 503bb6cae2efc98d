import type { InferenceSession } from "onnxruntime-web/wasm";
import type { Picture } from "../../media/media.ts";
import { openMedia } from "../../media/openMedia.ts";
import { type DetectedFace, distance } from "../answers/detectedFace.ts";
import { detectFaces } from "../answers/detectFaces.ts";
import { lookForPeople } from "../answers/findPeople.ts";
import { findThings } from "../answers/findThings.ts";
import { eachOnce, spotFaces } from "../answers/spotFaces.ts";
import {
	seenEitherWay,
	trailTurnedBack,
	turned,
} from "../faces/turnedPictures.ts";
import type { Models } from "../models.ts";
import { CutFinder } from "../pictures/cutFinder.ts";
import { drawSmall, giveBack } from "../pictures/drawSmall.ts";
import { FaceFollower, type Scene } from "./faceFollower.ts";
import {
	facelessPeople,
	isHeadOf,
	topOf,
	upperPartOf,
} from "./facelessPeople.ts";
import type { FaceTrail, FollowedFaces, Span } from "./faceTrails.ts";
import { Likeness } from "./likeness.ts";

/** Longer pictures are made smaller: faces that are lost by that are not to be recognised. */
const longestSide = 768;
/** So often the film is looked at; more often while a face moves quickly, less while all are still. */
const stepSec = 1 / 12;

/** How new faces are looked for from afar, besides by the quicker detector. */
interface Search {
	/** How long the model sees the picture. */
	sides: readonly number[];
	/**
	 * How large it is when people are looked for whose faces aren't seen from afar: in each size
	 * others are overlooked.
	 */
	sizesForPeople: readonly number[];
}

/** So often faces are looked for from afar, in turns: who was there before is followed back. */
const turnSec = 0.5;
/** Where faces move by so many of their sizes in a second, others pass by in less than that. */
const quickSizesPerSec = 2.5;
const turns: readonly Search[] = [
	{ sides: [], sizesForPeople: [] },
	{ sides: [512], sizesForPeople: [1] },
	{ sides: [], sizesForPeople: [] },
	{ sides: [768], sizesForPeople: [0.8] },
];
/** The first picture's large faces are told at once, the others one picture later. */
const atFirst: Search = { sides: [512], sizesForPeople: [] };
const inNewShot: Search = { sides: [512, 768], sizesForPeople: [0.8, 1] };
const atLast: Search = { sides: [512], sizesForPeople: [] };
/** People without a face may show it at any moment. */
const whileFaceless: Search = { sides: [512], sizesForPeople: [0.8] };

/** When faces are looked for from afar, and how. */
class Searches {
	/** Whether there are people whose face can't be seen. */
	areFaceless = false;
	#nextSec = Number.NEGATIVE_INFINITY;
	#turn = -2;

	isDue(timeSec: number, speed: number): boolean {
		const soonerSec = speed > quickSizesPerSec ? turnSec / 2 : 0;
		return timeSec > this.#nextSec - soonerSec - 0.001;
	}

	next(timeSec: number, isCut: boolean): Search {
		if (isCut) this.#turn = -1;
		const turn = this.#turn++;
		if (turn < -1) {
			this.#nextSec = timeSec + 0.01;
			return atFirst;
		}
		this.#nextSec = timeSec + turnSec;
		const usual = turns[turn % turns.length] ?? inNewShot;
		const isIdle = !usual.sizesForPeople.length;
		return this.areFaceless && isIdle ? whileFaceless : usual;
	}
}

/** What is one beyond doubt, what is worth a closer look, and what is enough where one should be. */
const certainties = { surely: 0.5, maybe: 0.2, expected: 0.15 };
/** Where somebody's head must be, this is a face. */
const leastOfHead = 0.06;
/** From one look to the next, a face grows or shrinks by less than this. */
const mostGrown = 1.4;
const reportMs = 700;
/** Cuts are looked for in each picture, or nearly each, which need not be large for that. */
const cutSearch = { everySec: 1 / 30, longestSide: 128 };

/**
 * Follows all faces through a part of a film, and tells again and again what is known so
 * far. In a film that was shot sideways they are found once it is turned by quarters.
 */
export async function followFaces(
	film: Blob,
	[fromSec, toSec]: Span,
	models: Models,
	onFollowed: (faces: FollowedFaces) => void,
	turns = 0,
): Promise<FollowedFaces> {
	const [spotter, detector] = await models.open([
		"onnxFaceSpotter",
		"onnxBlazeFace",
	]);
	const media = await openMedia(film, "onwards");
	const pictures = media.pictures();
	if (!pictures) throw new Error("There are no pictures to look at.");
	// A film may also have been turned on its side on purpose.
	const looks = (turns ? [turns, 0] : [0]).map(
		(turns) => new Look(turns, models, spotter, detector),
	);
	const cuts = new CutFinder();
	let shownSec = Number.NEGATIVE_INFINITY;
	let reported = 0;
	const known = (untilSec: number): FollowedFaces => {
		const span: Span = [fromSec, untilSec];
		return {
			spans: [span],
			trails: seenEitherWay(looks.map((look) => look.trails(span))),
		};
	};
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
			// The first picture is shown from the start, where the sound begins before it.
			const timeSec = isStill
				? sec
				: Math.max(fromSec, Math.min(sec, picture.timeSec));
			for (const look of looks)
				await look.next(picture, { sec, timeSec, isStill, isCut });
			shownSec = picture.timeSec;
			const knownSec = Math.min(sec, shownSec, toSec);
			picture.close();
			const pace = Math.max(...looks.map(({ follower }) => follower.pace));
			nextSec = sec + stepSec * (pace > 0.25 ? 0.5 : pace < 0.05 ? 2 : 1);
			sec = Math.min(nextSec, sec + cutSearch.everySec);
			if (performance.now() - reported > reportMs) {
				onFollowed(known(knownSec));
				reported = performance.now();
			}
		}
		for (const { follower } of looks) await follower.endShot();
		return known(toSec);
	} finally {
		for (const { follower } of looks) follower.close();
		pictures.close();
		media.close();
	}
}

interface Moment {
	/** What was asked for. */
	sec: number;
	timeSec: number;
	/** The picture is the same as the last time. */
	isStill: boolean;
	isCut: boolean;
}

/** Follows the faces that are upright once the film is turned. */
class Look {
	readonly follower = new FaceFollower();
	readonly #searches = new Searches();
	#size = { width: 1, height: 1 };

	constructor(
		private readonly turns: number,
		private readonly models: Models,
		private readonly spotter: InferenceSession,
		private readonly detector: InferenceSession,
	) {}

	async next(
		picture: Picture,
		{ sec, timeSec, isStill, isCut }: Moment,
	): Promise<void> {
		const isDue = isCut || this.#searches.isDue(sec, this.follower.speed);
		if (isStill && !isDue) {
			this.follower.stay(sec);
			return;
		}
		const canvas = await drawSmall(turned(picture, this.turns), longestSide);
		this.#size = canvas;
		const search = isDue ? this.#searches.next(sec, isCut) : undefined;
		const { models, spotter, detector } = this;
		const scene = new FilmScene(
			timeSec,
			canvas,
			search,
			models,
			spotter,
			detector,
		);
		await this.follower.next(scene, isCut);
		if (search?.sizesForPeople.length)
			this.#searches.areFaceless = scene.showsFaceless;
	}

	/** Where the faces are in the film as it was shot. */
	trails(span: Span): FaceTrail[] {
		const trails = this.follower.trails(this.#size, span);
		return trails.map((trail) => trailTurnedBack(trail, this.turns));
	}
}

async function showsCut(picture: Picture, cuts: CutFinder): Promise<boolean> {
	const small = await drawSmall(picture, cutSearch.longestSide);
	const isCut = cuts.isCut(small);
	giveBack(small);
	return isCut;
}

class FilmScene implements Scene {
	/** Whether there was somebody whose face can't be seen from afar. */
	showsFaceless = false;

	constructor(
		readonly timeSec: number,
		readonly picture: OffscreenCanvas,
		private readonly search: Search | undefined,
		private readonly models: Models,
		private readonly spotter: InferenceSession,
		private readonly detector: InferenceSession,
	) {}

	async findFaces(isLast = false): Promise<DetectedFace[]> {
		const { picture, spotter } = this;
		const search = isLast ? atLast : this.search;
		if (!search) return [];
		const { sides, sizesForPeople } = search;
		const { width, height } = picture;
		const whole = { centre: { x: width / 2, y: height / 2 }, width, height };
		const found: DetectedFace[] = [];
		const { surely, maybe } = certainties;
		for (const side of sides)
			found.push(...(await spotFaces(spotter, picture, whole, side, maybe)));
		const others = await detectFaces(
			this.detector,
			picture,
			whole,
			448,
			surely,
		);
		// Each finds some that the other one overlooks, but this one is sure of walls, too.
		for (const face of others) found.push({ ...face, certainty: maybe });
		const faces: DetectedFace[] = [];
		for (const face of eachOnce(found)) {
			// Hands and stones look like a face from afar.
			const near =
				face.certainty > surely
					? face
					: (await this.findFacesNear(face)).find(
							(other) => distance(face, other) < 0.5,
						);
			if (near) faces.push(near);
		}
		for (const size of sizesForPeople) {
			const things = await findThings(picture, this.models, undefined, size);
			for (const somebody of facelessPeople(things, faces, picture)) {
				this.showsFaceless = true;
				const part = upperPartOf(somebody);
				const [head] = await spotFaces(
					spotter,
					picture,
					part,
					160,
					leastOfHead,
					(face) => isHeadOf(face, somebody),
				);
				if (head) faces.push(head);
				else if (somebody.isUprightClose)
					faces.push(
						topOf(somebody, await lookForPeople(picture, this.models, part)),
					);
			}
		}
		return eachOnce(faces);
	}

	findFacesNear({ centre, width }: DetectedFace): Promise<DetectedFace[]> {
		const side = 2.6 * width;
		const area = { centre, width: side, height: side };
		const isAsLarge = (face: DetectedFace) =>
			Math.max(face.width / width, width / face.width) < mostGrown;
		const { spotter, picture } = this;
		const { expected } = certainties;
		return spotFaces(spotter, picture, area, 128, expected, isAsLarge);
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
