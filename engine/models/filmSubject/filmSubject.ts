import { readColors } from "../../mask/colors.ts";
import { liftSubject } from "../../mask/lift/liftSubject.ts";
import { drawMask } from "../../mask/maskPicture.ts";
import { sum } from "../../mask/parts/agreement.ts";
import { clearSubject } from "../../mask/parts/clearSubject.ts";
import { refineMask } from "../../mask/refine/refineMask.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import { sizeWithin } from "../../render/placement.ts";
import { findPeople } from "../answers/findPeople.ts";
import type { Models, OnLoading } from "../models.ts";
import { CutFinder } from "../pictures/cutFinder.ts";
import { findSubject } from "../subject/findSubject.ts";
import { certain } from "../subject/withPeople.ts";
import { type Around, AroundSubject } from "./aroundSubject.ts";
import { BlinkingParts } from "./blinkingParts.ts";
import { CalmEdges } from "./calmEdges.ts";
import { ColorMemory } from "./colorMemory.ts";
import { MissingPeople } from "./missingPeople.ts";
import { nearSubject } from "./nearSubject.ts";
import { PeopleUpClose } from "./peopleUpClose.ts";
import { SubjectFinder } from "./subjectFinder.ts";

/** So much of what was known stays where nothing moves. */
const stillMemoryShare = 0.85;
/** A line around people must not hang where they were a moment ago. */
const shortMemory = 0.55;

/** So much the last picture counts beside those before it … */
const lastPictureShare = 0.12;
/** … when it is told how much of the subject comes or goes with each of them. More than that is seen. */
const mostBlinking = 0.012;

/** Masks agree with those before them at this size. */
const settledSide = 320;

/** Someone on a picture covers at least so much of it. */
const leastPeople = 0.008;

/** Follows the subject of a film from picture to picture, so that its edges stay calm. */
export class FilmSubject {
	#hasPeople?: boolean;
	#finder: SubjectFinder;
	#edges = new CalmEdges();
	#people: PeopleUpClose;
	#surroundings = new AroundSubject();
	#missing = new MissingPeople();
	#colors = new ColorMemory();
	readonly #cuts = new CutFinder();
	#parts = new BlinkingParts();
	/** How much comes and goes in the latest pictures. */
	#blinking = 0;
	#lacksPeople = false;

	constructor(private readonly models: Models) {
		this.#people = new PeopleUpClose(models);
		this.#finder = new SubjectFinder(models);
	}

	/** Another shot begins: nothing that is known of the one before helps. */
	#forget(): void {
		this.#hasPeople = undefined;
		this.#finder = new SubjectFinder(this.models);
		this.#edges = new CalmEdges();
		this.#people = new PeopleUpClose(this.models);
		this.#surroundings = new AroundSubject();
		this.#missing = new MissingPeople();
		this.#colors = new ColorMemory();
		this.#parts = new BlinkingParts();
		this.#blinking = 0;
		this.#lacksPeople = false;
	}

	/** Whether parts of the subject are missing in the latest pictures, or come and go. */
	get isDoubtful(): boolean {
		return this.#lacksPeople || this.#blinking > mostBlinking;
	}

	/** The picture with a green wall behind its subject, as if it had been filmed there. */
	async beforeWall(
		...seen: Parameters<FilmSubject["alone"]>
	): Promise<ImageBitmap> {
		const subject = await this.alone(...seen);
		const { canvas, context } = readableCanvas(subject);
		context.fillStyle = "#0f0";
		context.fillRect(0, 0, subject.width, subject.height);
		context.drawImage(subject, 0, 0);
		subject.close();
		return canvas.transferToImageBitmap();
	}

	/** The picture's subject; all around it is see-through. */
	async alone(
		picture: ImageBitmap,
		isPhoto: boolean,
		onLoading?: OnLoading,
	): Promise<ImageBitmap> {
		if (this.#cuts.isCut(picture)) this.#forget();
		// A single picture is worth the closest look.
		const found = isPhoto
			? await findSubject(picture, this.models, onLoading)
			: await this.#finder.find(picture, onLoading);
		const mask =
			found &&
			(isPhoto
				? drawMask(refineMask(picture, clearSubject(found) ?? found))
				: this.#refine(picture, await this.#settle(picture, found)));
		return mask
			? liftSubject(picture, mask)
			: readableCanvas(picture).canvas.transferToImageBitmap();
	}

	/** The picture with something drawn around its people, or else around its subject. */
	async drawAround(
		picture: ImageBitmap,
		around: Around,
		timeSec: number,
		isPhoto: boolean,
		onLoading?: OnLoading,
	): Promise<ImageBitmap> {
		if (this.#cuts.isCut(picture)) this.#forget();
		this.#hasPeople ??= await this.#showsPeople(picture, onLoading);
		const found = isPhoto
			? await this.#findClosely(picture)
			: this.#hasPeople
				? await this.#people.find(picture)
				: await findSubject(picture, this.models);
		return found
			? this.#surroundings.draw(
					picture,
					this.#refine(picture, found, shortMemory),
					around,
					timeSec,
				)
			: createImageBitmap(picture);
	}

	async #showsPeople(
		picture: ImageBitmap,
		onLoading?: OnLoading,
	): Promise<boolean> {
		const { shares } = await findPeople(picture, this.models, onLoading);
		return sum(shares.map(certain)) > leastPeople * shares.length;
	}

	/** The subject, but of its parts only those near people where there are some. */
	async #findClosely(picture: ImageBitmap): Promise<RoughMask | undefined> {
		const subject = await findSubject(picture, this.models);
		if (!subject || !this.#hasPeople) return subject;
		const people = await findPeople(picture, this.models);
		const certainly = { ...people, shares: people.shares.map(certain) };
		const near = nearSubject(certainly, subject);
		const shares = subject.shares.map((share, at) => share * (near[at] ?? 0));
		return { ...subject, shares };
	}

	/** What is found as it agrees with the pictures before; and what is wrong with it is noted. */
	async #settle(picture: ImageBitmap, found: RoughMask): Promise<RoughMask> {
		const colors = readColors(picture, sizeWithin(picture, settledSide));
		const settled = this.#colors.settle(colors, found);
		const comesOrGoes = this.#parts.next(colors, settled);
		this.#blinking += lastPictureShare * (comesOrGoes - this.#blinking);
		this.#lacksPeople = await this.#missing.isMissingIn(
			picture,
			settled,
			this.models,
		);
		return settled;
	}

	/** What the subject covers of the next picture. */
	#refine(
		picture: ImageBitmap,
		mask: RoughMask,
		kept = stillMemoryShare,
	): OffscreenCanvas {
		const refined = refineMask(picture, mask, undefined, "film");
		this.#edges.calm(picture, refined, kept);
		return drawMask(refined);
	}
}
