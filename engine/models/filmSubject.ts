import { clearSubject } from "../mask/clearSubject.ts";
import { liftSubject } from "../mask/liftSubject.ts";
import { drawMask } from "../mask/maskPicture.ts";
import { type RoughMask, refineMask } from "../mask/refineMask.ts";
import { type Around, AroundSubject } from "./aroundSubject.ts";
import { CalmEdges } from "./calmEdges.ts";
import { CutFinder } from "./cutFinder.ts";
import { findPeople } from "./findPeople.ts";
import { findSubject } from "./findSubject.ts";
import { MissingPeople } from "./missingPeople.ts";
import type { Models, OnLoading } from "./models.ts";
import { PeopleUpClose } from "./peopleUpClose.ts";
import { placesAround } from "./placesAround.ts";
import { SubjectFinder } from "./subjectFinder.ts";
import { certain, sum } from "./withPeople.ts";

/** So much of what was known stays where nothing moves. */
const memory = 0.85;
/** A line around people must not hang where they were a moment ago. */
const shortMemory = 0.55;

/** When so much of a mask comes or goes at once where nothing moves, one of both is wrong. */
const mostUnsteady = 0.1;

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
	readonly #cuts = new CutFinder();
	/** Whether people in the last picture weren't cut out, or only in pieces. */
	lacksPeople = false;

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
		this.lacksPeople = false;
	}

	/** The picture with a green wall behind its subject, as if it had been filmed there. */
	async beforeWall(
		picture: ImageBitmap,
		isPhoto: boolean,
		onLoading?: OnLoading,
	): Promise<ImageBitmap> {
		if (this.#cuts.isCut(picture)) this.#forget();
		// A single picture is worth the closest look.
		const found = isPhoto
			? await findSubject(picture, this.models, onLoading)
			: await this.#finder.find(picture, onLoading);
		if (found && !isPhoto)
			this.lacksPeople = await this.#missing.isMissingIn(
				picture,
				found,
				this.models,
			);
		const mask =
			found &&
			(isPhoto
				? drawMask(refineMask(picture, clearSubject(found) ?? found))
				: this.#refine(picture, found));
		if (this.#edges.unsteady > mostUnsteady) this.lacksPeople = true;
		const { width, height } = picture;
		const canvas = new OffscreenCanvas(width, height);
		const context = canvas.getContext(
			"2d",
		) as OffscreenCanvasRenderingContext2D;
		context.fillStyle = "#0f0";
		context.fillRect(0, 0, width, height);
		if (mask) {
			const subject = await liftSubject(picture, mask);
			context.drawImage(subject, 0, 0);
			subject.close();
		}
		return canvas.transferToImageBitmap();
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
		const near = placesAround(certainly, subject);
		const shares = subject.shares.map((share, at) => share * (near[at] ?? 0));
		return { ...subject, shares };
	}

	/** What the subject covers of the next picture. */
	#refine(
		picture: ImageBitmap,
		mask: RoughMask,
		kept = memory,
	): OffscreenCanvas {
		const refined = refineMask(picture, mask, undefined, "film");
		this.#edges.calm(picture, refined, kept);
		return drawMask(refined);
	}
}
