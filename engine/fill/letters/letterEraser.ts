import { readableCanvas } from "../../media/readableCanvas.ts";
import { CutFinder } from "../../models/pictures/cutFinder.ts";
import { type Move, noMove } from "../../steady/cameraMove.ts";
import { FollowedThing, isStill } from "../follow/followedThing.ts";
import { asMarked, inPixels, withFilling } from "../follow/movedPicture.ts";
import type { ErasureReport } from "../judge/erasureReport.ts";
import { isSmearOfLetters } from "../judge/isHoleSeen.ts";
import type { FaceBox } from "../people/bystanders.ts";
import { SparedFaces } from "../people/sparedFaces.ts";
import { BehindLetters } from "./behindLetters.ts";
import { ClearBars } from "./clearBars.ts";
import { StandingLetters } from "./standingLetters.ts";
import { wholeLetters } from "./wholeLetters.ts";

/** What the camera has moved so far, by the picture's height, has left its place. */
const elsewhereShare = 0.03;

/** Takes a text away from a film: one that lies over it, such as a subtitle, or on a wall in it. */
export class LetterEraser {
	readonly #letters: StandingLetters;
	readonly #onWall: FollowedThing;
	readonly #bars: ClearBars;
	readonly #behind: BehindLetters | undefined;
	readonly #faces: SparedFaces;
	readonly #cuts = new CutFinder();
	/** Letters that stayed where they are while the scene went on lie over the film. */
	#liesOver = false;

	/** `mask` covers the letters in `picture`. */
	constructor(
		picture: ImageBitmap,
		mask: OffscreenCanvas,
		private readonly report: ErasureReport,
	) {
		this.#bars = new ClearBars(picture, mask);
		// What is behind letters goes on between them, also where that is somebody.
		const hole = this.#bars.withEdges(wholeLetters(picture, mask));
		this.#behind = BehindLetters.under(picture, hole);
		this.#letters = new StandingLetters(picture, mask);
		this.#onWall = new FollowedThing(picture, mask);
		this.#faces = new SparedFaces(mask);
	}

	/** A picture in which they lie over one of these faces stays as it is. */
	erase(
		picture: ImageBitmap,
		timeSec: number,
		faces: readonly FaceBox[],
	): ImageBitmap {
		const behind = this.#behind;
		if (this.#cuts.isCut(picture)) behind?.forgetScene();
		const move = this.#find(picture, timeSec);
		if (!behind || !move) return picture;
		const place = inPixels(move, picture);
		if (this.#faces.areHidden(faces, place, picture, timeSec)) {
			this.report.noteOverFace(timeSec);
			return picture;
		}
		// Bars only lie over the film where its letters do.
		const clear = move === noMove ? this.#bars.lift(picture) : picture;
		const draw = asMarked(clear, move);
		const filling = behind.fill(draw, faces);
		const { hole } = behind.part;
		this.report.judge.look(timeSec, () => {
			const { canvas, context } = readableCanvas(picture);
			draw(context);
			return isSmearOfLetters(canvas, { picture: filling, ...hole });
		});
		const erased = withFilling(clear, filling, hole, move);
		picture.close();
		return erased;
	}

	/** Where the letters are by now; nothing while they aren't shown. */
	#find(picture: ImageBitmap, timeSec: number): Move | undefined {
		const areShown = this.#letters.areIn(picture);
		if (this.#liesOver) {
			if (areShown) this.report.note(true, timeSec);
			return areShown ? noMove : undefined;
		}
		const onWall = this.#onWall;
		const scene = onWall.see(picture);
		if (areShown && !(scene && onWall.goesAlong(scene))) {
			if (!scene || Math.hypot(scene.x, scene.y) > elsewhereShare)
				this.#liesOver = true;
			onWall.last = noMove;
			this.report.note(true, timeSec);
			return noMove;
		}
		const found = onWall.find(scene);
		// Text stands still on the screen unless it is seen to move: here there is none.
		if (!found && (!onWall.last || isStill(onWall.last))) {
			onWall.last = undefined;
			return undefined;
		}
		return onWall.goOn(found, scene, this.report, timeSec);
	}
}
