import { agreement } from "../../mask/parts/agreement.ts";
import { clearSubject } from "../../mask/parts/clearSubject.ts";
import { withoutHoles } from "../../mask/parts/withoutHoles.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import { sizeWithin } from "../../render/placement.ts";
import { findThings, type NamedThing } from "../answers/findThings.ts";
import type { Models, OnLoading } from "../models.ts";
import {
	findSubject,
	glanceAt,
	isAboutPeople,
	subjectIn,
} from "../subject/findSubject.ts";
import { withHeads } from "../subject/withHeads.ts";
import { certain } from "../subject/withPeople.ts";
import { FilmForeground } from "./filmForeground.ts";
import { nearSubject } from "./nearSubject.ts";
import { PeopleUpClose } from "./peopleUpClose.ts";
import { WholePeople } from "./wholePeople.ts";
import { isBall, withBalls } from "./withBalls.ts";

/** So often, in pictures, a film with people gets a closer look. */
const picturesPerCloserLook = 8;

/** People get so little farther that they are looked for in one of so many pictures. */
const picturesPerSearch = 2;
/** People are cut out at this size. */
const longestSide = 384;
/** With less in common, looking for people alone isn't enough. */
const leastAgreement = 0.8;

/** Finds the subject in the pictures of a shot, one after the other. */
export class SubjectFinder {
	#isPeople?: boolean;
	readonly #people: PeopleUpClose;
	#pictures = 0;
	readonly #bodies = new WholePeople();
	#looks = 0;
	/** Who and what was found in one of the last pictures. */
	#things: readonly NamedThing[] = [];
	readonly #standingOut = new FilmForeground();
	/** Where other things were taken for people. */
	#others?: Float32Array;
	/** What the last closer look has found, where the people's places are. */
	#subject?: Float32Array;

	constructor(private readonly models: Models) {
		this.#people = new PeopleUpClose(models, certain, 1);
	}

	async find(
		picture: ImageBitmap,
		onLoading?: OnLoading,
	): Promise<RoughMask | undefined> {
		const { models } = this;
		this.#isPeople ??= await isAboutPeople(picture, models, onLoading);
		if (this.#isPeople) return this.#findPeople(picture);
		const seen = await glanceAt(picture, models, undefined, () =>
			this.#standingOut.next(picture, models),
		);
		const subject = subjectIn(seen);
		return subject && this.#findAll(picture, subject);
	}

	/** Quickly, without what a closer look has found to be something else. */
	async #findPeople(picture: ImageBitmap): Promise<RoughMask> {
		const seen = await this.#people.find(picture);
		const size = sizeWithin(picture, longestSide);
		const people = { ...size, shares: stretch(seen.shares, seen, size) };
		if (this.#pictures++ % picturesPerCloserLook === 0) {
			const found = await findSubject(picture, this.models);
			// Whoever shows a face is no furniture.
			const subject =
				found && (await withHeads(picture, found, this.models, true));
			this.#others = subject && placesBeside(subject, people);
			this.#subject = subject && stretch(subject.shares, subject, people);
			if (subject && agreement(people, subject) < leastAgreement) {
				this.#isPeople = false;
				return this.#findAll(picture, subject);
			}
		}
		const shares = people.shares.map(
			(share, at) => share * (1 - (this.#others?.[at] ?? 0)),
		);
		const found = { ...people, shares };
		return this.#subject ? withoutHoles(found, this.#subject) : found;
	}

	/** The subject with all who are beside it: in a group, and in the dark, people are overlooked. */
	async #findAll(picture: ImageBitmap, subject: RoughMask): Promise<RoughMask> {
		const { models } = this;
		const heads = await withHeads(picture, subject, models, true);
		// Balls fly.
		if (this.#looks++ % picturesPerSearch === 0 || this.#things.some(isBall))
			this.#things = await findThings(picture, models);
		const all = await this.#bodies.complete(
			picture,
			heads,
			this.#things,
			models,
		);
		return withBalls(clearSubject(all) ?? all, this.#things, picture);
	}
}

/** 1 for all places at what was taken for people far from the subject, 0 near it. */
function placesBeside(subject: RoughMask, people: RoughMask): Float32Array {
	const near = nearSubject(subject, people);
	const shares = people.shares.map(
		(share, at) => share * (1 - (near[at] ?? 0)),
	);
	const beside = nearSubject({ ...people, shares }, people);
	return beside.map((share, at) => share * (1 - (near[at] ?? 0)));
}
