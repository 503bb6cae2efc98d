import type { MaskPicture } from "../mask/maskPicture.ts";
import type { Place } from "../mask/parts/areas.ts";
import type { EngineFiles } from "../protocol/files.ts";
import type { Remote } from "../worker/calls.ts";
import { findPeople } from "./answers/findPeople.ts";
import { findThings, type NamedThing } from "./answers/findThings.ts";
import { type CutOut, cutOut } from "./cutOut/cutOut.ts";
import type { FacesToHide } from "./faces/chooseFaces.ts";
import { facesToHide } from "./faces/facesToHide.ts";
import {
	type FaceArea,
	type FoundFace,
	findFaces,
	glanceAtFaces,
} from "./faces/findFaces.ts";
import type { FollowedFaces, Span } from "./filmFaces/faceTrails.ts";
import { followFaces } from "./filmFaces/followFaces.ts";
import type { Around } from "./filmSubject/aroundSubject.ts";
import { FilmSubject } from "./filmSubject/filmSubject.ts";
import {
	type FoundText,
	findTexts,
	type TextSource,
} from "./letters/findTexts.ts";
import { type LettersUnder, lettersUnder } from "./letters/lettersUnder.ts";
import { type ModelHost, Models, type OnLoading } from "./models.ts";
import { insideBars } from "./pictures/insideBars.ts";
import { findSky, type NoOtherSky } from "./sky/findSky.ts";
import { subjectOf } from "./subject/findSubject.ts";
import { type Beside, beingsBeside } from "./things/beingsBeside.ts";
import { hairAt } from "./things/hairAt.ts";
import {
	type KnownPicture,
	knowPicture,
	type PictureKnowledge,
} from "./things/knownPicture.ts";
import { type PersonApart, personApart } from "./things/personApart.ts";
import { type FoundThing, objectAt, thingAt } from "./things/thingAt.ts";

/**
 * Looks into pictures with models that work on the device. Each method leads into a folder of
 * its own, gets the picture for itself and loads its models when it is first called.
 */
export class ModelEngine {
	readonly #models: Models;
	#film?: FilmSubject;

	constructor(
		private readonly files: Pick<EngineFiles, "open">,
		host: Remote<ModelHost>,
	) {
		this.#models = new Models(host);
	}

	/** All faces, the largest first. */
	findFaces(picture: ImageBitmap, onLoading?: OnLoading): Promise<FoundFace[]> {
		return lookInto(picture, () => findFaces(picture, this.#models, onLoading));
	}

	/** The places of all faces, also of such as look aside. */
	facesToHide(
		picture: ImageBitmap,
		onLoading?: OnLoading,
	): Promise<FacesToHide> {
		return lookInto(picture, () =>
			facesToHide(picture, this.#models, onLoading),
		);
	}

	/** Where the faces are that one sees at a glance, the largest first. */
	glanceAtFaces(picture: ImageBitmap): Promise<FaceArea[]> {
		return lookInto(picture, () => glanceAtFaces(picture, this.#models));
	}

	/** Everybody and everything that has a name. */
	findThings(picture: ImageBitmap): Promise<NamedThing[]> {
		return lookInto(picture, () => findThings(picture, this.#models));
	}

	/** Where people are, roughly. */
	findPeople(picture: ImageBitmap): Promise<MaskPicture> {
		return lookInto(picture, async () => {
			const { shares, ...size } = await findPeople(picture, this.#models);
			const alpha = Uint8Array.from(shares, (share) => share * 255);
			return { ...size, alpha };
		});
	}

	/** The subject of a picture, with its hair; nothing when no part stands out. */
	subjectOf(
		picture: ImageBitmap,
		onLoading?: OnLoading,
	): Promise<MaskPicture | undefined> {
		return lookInto(picture, () =>
			insideBars(picture, (inside) =>
				subjectOf(inside, this.#models, onLoading),
			),
		);
	}

	/** The same to be seen alone: nothing when nobody knows how far it goes. */
	async cutOut(
		picture: ImageBitmap,
		onLoading?: OnLoading,
	): Promise<MaskPicture | undefined> {
		const subject = await this.cutOutToCheck(picture, onLoading);
		return subject?.isUnknown ? undefined : subject;
	}

	/** The same for somebody who can mend what is in doubt. */
	cutOutToCheck(
		picture: ImageBitmap,
		onLoading?: OnLoading,
	): Promise<CutOut | undefined> {
		return lookInto(picture, () =>
			insideBars(picture, (inside) => cutOut(inside, this.#models, onLoading)),
		);
	}

	/** Puts a green wall behind the subject of a film, whose pictures come one after the other. */
	beforeWall(
		picture: ImageBitmap,
		isPhoto = false,
		onLoading?: OnLoading,
	): Promise<ImageBitmap> {
		const film = this.#subjectOfFilm();
		return lookInto(picture, () =>
			film.beforeWall(picture, isPhoto, onLoading),
		);
	}

	/** The subject of such a film, see-through around it. */
	alone(
		picture: ImageBitmap,
		isPhoto = false,
		onLoading?: OnLoading,
	): Promise<ImageBitmap> {
		const film = this.#subjectOfFilm();
		return lookInto(picture, () => film.alone(picture, isPhoto, onLoading));
	}

	#subjectOfFilm(): FilmSubject {
		this.#film ??= new FilmSubject(this.#models);
		return this.#film;
	}

	/** Whether parts of the subject are missing in the last of these pictures, or come and go. */
	async isDoubtful(): Promise<boolean> {
		return this.#film?.isDoubtful ?? false;
	}

	/** Draws around the subject of a film, whose pictures come one after the other. */
	drawAround(
		picture: ImageBitmap,
		around: Around,
		timeSec: number,
		isPhoto = false,
		onLoading?: OnLoading,
	): Promise<ImageBitmap> {
		const film = this.#subjectOfFilm();
		return lookInto(picture, () =>
			film.drawAround(picture, around, timeSec, isPhoto, onLoading),
		);
	}

	/** All lines of text. */
	findTexts(
		picture: ImageBitmap,
		onLoading?: OnLoading,
		source?: TextSource,
	): Promise<FoundText[]> {
		return lookInto(picture, () =>
			findTexts(picture, this.#models, onLoading, source),
		);
	}

	/** The letters that somebody has painted over; nothing where no text is. */
	lettersUnder(
		picture: ImageBitmap,
		painted: MaskPicture,
	): Promise<LettersUnder | undefined> {
		return lookInto(picture, () =>
			lettersUnder(picture, painted, this.#models),
		);
	}

	/** Gets ready to tell what lies where in a picture. */
	knowPicture(
		picture: ImageBitmap,
		onLoading?: OnLoading,
	): Promise<PictureKnowledge> {
		return lookInto(picture, () =>
			knowPicture(picture, this.#models, onLoading),
		);
	}

	/** The sky of a photo, or why it can't become another one. */
	findSky(
		picture: ImageBitmap,
		onLoading?: OnLoading,
	): Promise<MaskPicture | NoOtherSky> {
		return lookInto(picture, () => findSky(picture, this.#models, onLoading));
	}

	/** What lies at a place, be it a thing or the background, without what lies at others. */
	objectAt(
		known: KnownPicture,
		place: { x: number; y: number },
		others: readonly { x: number; y: number }[],
	): Promise<MaskPicture> {
		return lookInto(known.picture, () =>
			objectAt(known, place, others, this.#models),
		);
	}

	/** All hair that hangs together with that at some places; `skin` is where there is none. */
	hairAt(
		known: KnownPicture,
		places: readonly Place[],
		skin: readonly Place[],
	): Promise<MaskPicture> {
		return lookInto(known.picture, () =>
			hairAt(known, places, skin, this.#models),
		);
	}

	/** The thing that a tap on a place means; nothing on the background. */
	thingAt(
		known: KnownPicture,
		place: { x: number; y: number },
	): Promise<FoundThing | undefined> {
		return lookInto(known.picture, () => thingAt(known, place, this.#models));
	}

	/** Who touches what goes from a picture, and stays. */
	beingsBeside(known: KnownPicture, goes: MaskPicture): Promise<Beside> {
		return lookInto(known.picture, () =>
			beingsBeside(known, goes, this.#models),
		);
	}

	/** One of several people whose faces are known, and all others. */
	personApart(
		known: KnownPicture,
		faces: readonly FaceArea[],
		whose: number,
	): Promise<PersonApart> {
		return lookInto(known.picture, () =>
			personApart(known, faces, whose, this.#models),
		);
	}

	/**
	 * All faces of a film between two of its moments, also of one that is upright once it is turned
	 * by so many quarters; tells on the way what is known so far.
	 */
	async followFaces(
		path: string,
		span: Span,
		onFollowed: (faces: FollowedFaces) => void,
		turns = 0,
	): Promise<FollowedFaces> {
		const film = await this.files.open(path);
		return followFaces(film, span, this.#models, onFollowed, turns);
	}
}

async function lookInto<Found>(
	picture: ImageBitmap,
	look: () => Promise<Found>,
): Promise<Found> {
	try {
		return await look();
	} finally {
		picture.close();
	}
}
