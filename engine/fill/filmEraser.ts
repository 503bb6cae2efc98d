import { readableCanvas } from "../media/readableCanvas.ts";
import type { EngineFiles } from "../protocol/files.ts";
import { type FilmPart, filmLooks } from "./follow/filmLooks.ts";
import type { SeenThing } from "./follow/thingTrail.ts";
import { type Erasure, ErasureReport } from "./judge/erasureReport.ts";
import { LetterEraser } from "./letters/letterEraser.ts";
import { PassingThing } from "./passing/passingThing.ts";
import type { FaceBox, People } from "./people/bystanders.ts";
import { ThingEraser } from "./standing/thingEraser.ts";

/** In one of so many looks ahead things are looked for. */
const thingsEvery = 4;

/** A picture in which things are to be looked for. */
interface LookForThings {
	picture: ImageBitmap;
	timeSec: number;
}

const noFiles = {
	open: () => Promise.reject(new Error("There are no films to look at.")),
};

/**
 * Takes something away from the pictures of a film, which come one after the other. It goes one of
 * three ways: what passes through a scene shows what is behind it before or after; all else is found
 * again in each picture, and its place is filled with what lies around it, or between letters.
 */
export class FilmEraser {
	/** What was seen ahead; stays only for what goes its own way. */
	#passing: PassingThing | undefined;
	#marked: ThingEraser | LetterEraser | undefined;
	readonly #report = new ErasureReport();
	#looks?: ReturnType<typeof filmLooks>;

	constructor(private readonly files: Pick<EngineFiles, "open"> = noFiles) {}

	/**
	 * Looks at the film ahead, some pictures a second: what is behind a thing is seen there. Gives
	 * the next picture in which things are to be looked for (see `noteThings`), until there is none.
	 */
	async lookOn(part: FilmPart): Promise<LookForThings | undefined> {
		this.#looks ??= filmLooks(await this.files.open(part.path), part);
		for (let count = 1; ; count++) {
			const { value: look } = await this.#looks.next();
			if (!look) return undefined;
			const { picture, timeSec, isLast } = look;
			const isWanted = count === thingsEvery || isLast || !this.#passing;
			const copy = isWanted ? await createImageBitmap(picture) : undefined;
			this.lookAhead(picture, timeSec);
			if (copy) return { picture: copy, timeSec };
		}
	}

	noteThings(timeSec: number, things: readonly SeenThing[]): void {
		this.#passing?.noteThings(timeSec, things);
	}

	lookAhead(
		picture: ImageBitmap,
		timeSec: number,
		things?: readonly SeenThing[],
	): void {
		this.#passing ??= new PassingThing(picture);
		this.#passing.see(picture, timeSec, things);
		picture.close();
	}

	/** `mask` covers what shall go from here on, as `picture` shows it with its people. */
	setThing(
		mask: ImageBitmap,
		picture: ImageBitmap,
		people?: People,
		kind: "thing" | "text" = "thing",
	): void {
		const { canvas, context } = readableCanvas(mask);
		context.drawImage(mask, 0, 0);
		mask.close();
		const passing = this.#passing;
		if (passing?.find(canvas, picture)) return;
		this.#passing = undefined;
		this.#marked =
			kind === "text"
				? new LetterEraser(picture, canvas, this.#report)
				: ThingEraser.of(picture, canvas, this.#report, {
						people,
						isBeing: passing?.isBeing,
						coming: passing?.coming,
					});
		picture.close();
	}

	/** A picture in which it lies over one of these faces stays as it is. */
	erase(
		picture: ImageBitmap,
		timeSec: number,
		faces: readonly FaceBox[] = [],
	): ImageBitmap {
		if (!this.#passing)
			return this.#marked?.erase(picture, timeSec, faces) ?? picture;
		this.#report.note(true, timeSec);
		return this.#passing.erase(picture, timeSec, this.#report.judge);
	}

	/** After the last picture. */
	erasure(): Erasure {
		return this.#report.erasure(this.#passing?.lostSec);
	}
}
