import { readableCanvas } from "../media/readableCanvas.ts";
import { CutFinder } from "../models/cutFinder.ts";
import type { EngineFiles } from "../protocol/files.ts";
import type { Size } from "../render/placement.ts";
import { back, joined, type Move, noMove } from "../steady/cameraMove.ts";
import type { FaceBox, People } from "./bystanders.ts";
import { ClearBars } from "./clearBars.ts";
import type { ComingPeople } from "./comingPeople.ts";
import { coversFace } from "./coversFace.ts";
import { FillingJudge } from "./fillingJudge.ts";
import { type Film, HoledPart } from "./holedPart.ts";
import { isSeen, isSmearOfLetters } from "./isSeen.ts";
import { type FilmPart, looksAt } from "./looksAt.ts";
import { onlyWhere } from "./ownPixels.ts";
import { PassingThing } from "./passingThing.ts";
import { SceneFollower } from "./sceneFollower.ts";
import { StandingLetters } from "./standingLetters.ts";
import { type Finding, ThingFollower } from "./thingFollower.ts";
import type { SeenThing } from "./thingTrail.ts";
import { wholeLetters } from "./wholeLetters.ts";

/** What differs by more from the thing's look is something else (see `ThingFollower`). */
const mostDifference = 30;
/** Something stands before it when it suddenly differs by so much more than before. */
const mostGrowth = 1.3;
const slack = 6;
const gettingUsed = 0.2;
/** Where it differs so much less than beside, that is it, whatever goes on behind it. */
const standsOut = 0.45;
/** Letters whose look fits so much better where the scene has gone are a part of that. */
const clearlyLess = 0.5;
/** It is looked for so far from where it is expected, and while it can't be seen so far. */
const farthest = 0.035;
const nearest = 0.004;
/** What passes before it is gone after so many seconds. */
const longestPassing = 0.8;
/** Whatever was left over a face stays for so many seconds more: else it would flicker. */
const shortestStay = 0.5;

/** In one of so many looks ahead things are looked for. */
const thingsEvery = 4;

/** What the camera has moved so far, by the picture's height, has left its place. */
const elsewhere = 0.03;
/** When more of a thing differs from how it was, it is hidden, or moves. */
const mostHidden = 0.2;
const clearAgain = 0.12;
/** What moves by less stands still. */
const still = 0.008;

/** A picture in which things are to be looked for. */
interface LookForThings {
	picture: ImageBitmap;
	timeSec: number;
}

const noFiles = {
	open: () => Promise.reject(new Error("There are no films to look at.")),
};

/** How well it went. */
interface Erasure {
	/** In how many pictures it was taken away, of those in which it may have been. */
	erased: number;
	sought: number;
	/** In how many of these it was left, for it lies over a face. */
	overFaces: number;
	/** From then on it may be seen again. */
	lostSec?: number;
	/** People may see that something is missing. */
	isDoubtful: boolean;
}

/**
 * Takes something away from the pictures of a film, which come one after the other. Whether it
 * lies in the scene, lies over the film or goes its own way, it is found again in each picture.
 */
export class FilmEraser {
	#part?: HoledPart;
	#mask?: OffscreenCanvas;
	#scene?: SceneFollower;
	#sceneBefore?: Move;
	#thing?: ThingFollower;
	#letters?: StandingLetters;
	#bars?: ClearBars;
	readonly #cuts = new CutFinder();
	/** Only what goes its own way. */
	#passing?: PassingThing;
	#coming?: ComingPeople;
	/** Letters that stayed where they are while the scene went on lie over the film. */
	#liesOver = false;
	/** Where it was last. */
	#last?: Move;
	/** How much it mostly differs from its look where it is found. */
	#usual = 10;
	#hiddenSec?: number;
	#wasUnclear = false;
	/** In how many pictures since then. */
	#hidden = 0;
	/** Neither it nor the camera has moved so far. */
	#staysPut = false;
	/** What was seen in its place. */
	#look?: ImageData;
	#overFaceSec = Number.NEGATIVE_INFINITY;
	readonly #erasure: Omit<Erasure, "isDoubtful"> = {
		erased: 0,
		sought: 0,
		overFaces: 0,
	};
	readonly #judge = new FillingJudge();
	#looks?: ReturnType<typeof looksAt>;

	constructor(private readonly files: Pick<EngineFiles, "open"> = noFiles) {}

	/**
	 * Looks at the film ahead, some pictures a second: what is behind a thing is seen there. Gives
	 * the next picture in which things are to be looked for (see `noteThings`), until there is none.
	 */
	async lookOn(part: FilmPart): Promise<LookForThings | undefined> {
		this.#looks ??= looksAt(await this.files.open(part.path), part);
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
		kind: Film = "thing",
	): void {
		const { canvas, context } = readableCanvas(mask);
		context.drawImage(mask, 0, 0);
		mask.close();
		this.#mask = canvas;
		if (this.#passing?.find(canvas, picture)) return;
		const isBeing = this.#passing?.isBeing;
		this.#coming = this.#passing?.coming;
		this.#passing = undefined;
		const isText = kind === "text";
		this.#bars = isText ? new ClearBars(picture, canvas) : undefined;
		const whole = isText ? wholeLetters(picture, canvas) : canvas;
		const hole = this.#bars?.withEdges(whole) ?? whole;
		// What is behind letters goes on between them, also where that is somebody.
		const others = isText ? undefined : people;
		this.#part = HoledPart.under(picture, hole, others, kind, isText);
		this.#letters = isText ? new StandingLetters(picture, canvas) : undefined;
		this.#staysPut = !isText && !isBeing;
		this.#look =
			this.#part &&
			this.#pixelsIn(this.#part.hole, (context) =>
				context.drawImage(picture, 0, 0),
			);
		this.#scene = new SceneFollower(picture);
		this.#thing = new ThingFollower(picture, canvas);
		picture.close();
	}

	/** A picture in which it lies over one of these faces stays as it is. */
	erase(
		picture: ImageBitmap,
		timeSec: number,
		faces: readonly FaceBox[] = [],
	): ImageBitmap {
		if (this.#passing) {
			this.#note(true, timeSec);
			return this.#passing.erase(picture, timeSec, this.#judge);
		}
		const [part, mask] = [this.#part, this.#mask];
		if (this.#letters && this.#cuts.isCut(picture)) part?.forgetScene();
		const move = this.#follow(picture, timeSec);
		if (!part || !mask || !move) return picture;
		const place = inPixels(move, picture);
		if (faces.some((face) => coversFace(mask, place, face, picture)))
			this.#overFaceSec = timeSec;
		if (timeSec - this.#overFaceSec < shortestStay) {
			this.#erasure.overFaces++;
			this.#erasure.lostSec ??= timeSec;
			return picture;
		}
		// They only lie over the film where its letters do.
		const seen = (move === noMove && this.#bars?.lift(picture)) || picture;
		const draw = (context: OffscreenCanvasRenderingContext2D) => {
			context.transform(...inPixels(back(move), picture));
			context.drawImage(seen, 0, 0);
		};
		const filling = part.fill(draw, faces);
		if (this.#look && !this.#letters) {
			const now = this.#pixelsIn(part.hole, draw);
			const context = filling.getContext(
				"2d",
			) as OffscreenCanvasRenderingContext2D;
			const { width, height } = now;
			const pixels = context.getImageData(0, 0, width, height);
			const hidden = Math.max(
				onlyWhere(pixels, now, this.#look),
				this.#coming?.shareAt(timeSec) ?? 0,
			);
			if (this.#staysPut) {
				this.#noteHidden(hidden > mostHidden, timeSec);
				context.putImageData(pixels, 0, 0);
			} else if (this.#isUnclear(hidden, timeSec)) return picture;
		}
		this.#judge.look(timeSec, () => {
			const { canvas, context } = readableCanvas(picture);
			draw(context);
			const isMissed = this.#letters ? isSmearOfLetters : isSeen;
			return isMissed(canvas, { picture: filling, ...part.hole });
		});
		const { canvas, context } = readableCanvas(picture);
		context.drawImage(seen, 0, 0);
		context.transform(...place);
		context.drawImage(filling, part.hole.left, part.hole.top);
		picture.close();
		return canvas.transferToImageBitmap();
	}

	/** Whether it can't be told from what passes before it: that would be smeared. */
	#isUnclear(hidden: number, timeSec: number): boolean {
		this.#wasUnclear = hidden > (this.#wasUnclear ? clearAgain : mostHidden);
		if (this.#wasUnclear) {
			if (this.#erasure.erased > 1) this.#erasure.erased--;
			this.#erasure.lostSec ??= timeSec;
		}
		return this.#wasUnclear;
	}

	/** What has passed shows the thing again, as it was. */
	#noteHidden(isHidden: boolean, timeSec: number): void {
		this.#hidden = isHidden ? this.#hidden + 1 : 0;
		this.#hiddenSec = isHidden ? (this.#hiddenSec ?? timeSec) : undefined;
	}

	/** The part of a picture that a filling covers. */
	#pixelsIn(
		hole: { left: number; top: number; right: number; bottom: number },
		draw: (context: OffscreenCanvasRenderingContext2D) => void,
	): ImageData {
		const [width, height] = [hole.right - hole.left, hole.bottom - hole.top];
		const { context } = readableCanvas({ width, height });
		context.translate(-hole.left, -hole.top);
		draw(context);
		return context.getImageData(0, 0, width, height);
	}

	/** After the last picture. */
	erasure(): Erasure {
		const { erased, lostSec = this.#passing?.lostSec, ...rest } = this.#erasure;
		const sec = lostSec ?? (this.#hidden ? this.#hiddenSec : undefined);
		return {
			...rest,
			isDoubtful: this.#judge.isDoubtful,
			erased: Math.max(Math.min(1, erased), erased - this.#hidden),
			...(sec !== undefined && { lostSec: sec }),
		};
	}

	/** Where it is by now; nothing while it isn't there. */
	#follow(picture: ImageBitmap, timeSec: number): Move | undefined {
		const thing = this.#thing;
		if (!thing) return undefined;
		const areLettersIn = this.#letters?.areIn(picture);
		if (this.#liesOver) {
			if (areLettersIn) this.#note(true, timeSec);
			return areLettersIn ? noMove : undefined;
		}
		thing.see(picture);
		const scene = this.#scene?.follow(picture);
		const goesAlong =
			areLettersIn &&
			scene &&
			(thing.differenceAt(scene) ?? Number.POSITIVE_INFINITY) <
				clearlyLess * (thing.differenceAt(noMove) ?? 0);
		if (areLettersIn && !goesAlong) {
			if (!scene || wayOf(scene) > elsewhere) this.#liesOver = true;
			this.#last = noMove;
			this.#note(true, timeSec);
			return noMove;
		}
		const before = this.#sceneBefore;
		const step = scene && before && joined(back(before), scene);
		if (scene) this.#sceneBefore = scene;
		const last = this.#last;
		const onItsWay = [last, last && step && joined(last, step)];

		const found = thing.findAmong([noMove, scene, ...onItsWay], farthest);
		const most = Math.min(mostDifference, mostGrowth * this.#usual + slack);
		const isLikeIt = ({ move, difference }: Finding) =>
			difference < most ||
			difference < standsOut * thing.differenceAround(move);
		const isFound = found && isLikeIt(found);
		// What passes right before it may look like the scene, and move.
		const isStill = scene !== undefined && wayOf(scene) < still;
		this.#staysPut &&=
			(isStill || this.#hidden > 0) &&
			!(isFound && found && wayOf(found.move) > still);
		if (this.#staysPut) {
			// What passes before it is left out.
			this.#last = noMove;
			this.#erasure.sought++;
			this.#erasure.erased++;
			return noMove;
		}
		// Text stands still on the screen unless it is seen to move: here there is none.
		if (this.#letters && !isFound && !(last && wayOf(last) > still)) {
			this.#last = undefined;
			return undefined;
		}
		if (found && isFound) {
			this.#usual += gettingUsed * (found.difference - this.#usual);
			thing.learn(found.move);
			this.#last = found.move;
			this.#note(true, timeSec);
		} else {
			// Another scene has begun, or something passes before it.
			this.#last = scene && thing.findAmong(onItsWay, nearest)?.move;
			if (scene && (this.#last || !this.#erasure.erased))
				this.#note(false, timeSec);
			else this.#hiddenSec = undefined;
		}
		return this.#last;
	}

	#note(isFound: boolean, timeSec: number): void {
		const erasure = this.#erasure;
		erasure.sought++;
		if (isFound) {
			erasure.erased++;
			this.#hiddenSec = undefined;
			return;
		}
		this.#hiddenSec ??= timeSec;
		if (timeSec - this.#hiddenSec > longestPassing)
			erasure.lostSec ??= this.#hiddenSec;
	}
}

const wayOf = ({ x, y }: Move) => Math.hypot(x, y);

/** Moves are counted from the picture's middle, in heights of it. */
function inPixels({ a, b, x, y }: Move, { width, height }: Size) {
	const [middleX, middleY] = [width / 2, height / 2];
	return [
		a,
		b,
		-b,
		a,
		middleX + x * height - a * middleX + b * middleY,
		middleY + y * height - b * middleX - a * middleY,
	] as const;
}
