import { readableCanvas } from "../../media/readableCanvas.ts";
import { type Move, noMove } from "../../steady/cameraMove.ts";
import type { ComingPeople } from "../follow/comingPeople.ts";
import { FollowedThing, isStill } from "../follow/followedThing.ts";
import { asMarked, inPixels, withFilling } from "../follow/movedPicture.ts";
import { HoledPart } from "../ground/holedPart.ts";
import type { ErasureReport } from "../judge/erasureReport.ts";
import { isHoleSeen } from "../judge/isHoleSeen.ts";
import type { FaceBox, People } from "../people/bystanders.ts";
import { SparedFaces } from "../people/sparedFaces.ts";
import { BehindThing } from "./behindThing.ts";
import { sparePassers } from "./sparePassers.ts";

/** When more of a thing than this share differs from how it was, it is hidden, or moves … */
const mostHiddenShare = 0.2;
/** … until no more than this does. */
const clearAgainShare = 0.12;

interface Known {
	/** Who stands beside it. */
	people?: People | undefined;
	/** Somebody moves, also without going anywhere. */
	isBeing?: boolean | undefined;
	coming?: ComingPeople | undefined;
}

/** Takes a thing away from a film that stands in its scene, or on the screen. */
export class ThingEraser {
	readonly #thing: FollowedThing;
	readonly #part: HoledPart;
	readonly #behind: BehindThing;
	readonly #faces: SparedFaces;
	/** Who comes by before it. */
	readonly #coming: ComingPeople | undefined;
	/** What was seen in its place. */
	readonly #look: ImageData;
	/** Neither it nor the camera has moved so far. */
	#staysPut: boolean;
	#wasUnclear = false;

	private constructor(
		picture: ImageBitmap,
		mask: OffscreenCanvas,
		part: HoledPart,
		private readonly report: ErasureReport,
		{ isBeing, coming }: Known,
	) {
		this.#thing = new FollowedThing(picture, mask);
		this.#part = part;
		this.#behind = new BehindThing(part);
		this.#faces = new SparedFaces(mask);
		this.#coming = coming;
		this.#staysPut = !isBeing;
		this.#look = this.#pixelsOf((context) => context.drawImage(picture, 0, 0));
	}

	/** `mask` covers it in `picture`; nothing when it covers nothing. */
	static of(
		picture: ImageBitmap,
		mask: OffscreenCanvas,
		report: ErasureReport,
		known: Known,
	): ThingEraser | undefined {
		const part = HoledPart.under(picture, mask, { people: known.people });
		return part && new ThingEraser(picture, mask, part, report, known);
	}

	/** A picture in which it lies over one of these faces stays as it is. */
	erase(
		picture: ImageBitmap,
		timeSec: number,
		faces: readonly FaceBox[],
	): ImageBitmap {
		const move = this.#find(picture, timeSec);
		if (!move) return picture;
		const place = inPixels(move, picture);
		if (this.#faces.areHidden(faces, place, picture, timeSec)) {
			this.report.noteOverFace(timeSec);
			return picture;
		}
		const draw = asMarked(picture, move);
		const filling = this.#behind.fill(draw);
		const hidden = this.#sparePassers(filling, draw, timeSec);
		if (this.#staysPut)
			this.report.noteHidden(hidden > mostHiddenShare, timeSec);
		else if (this.#isUnclear(hidden)) {
			this.report.noteUnclear(timeSec);
			return picture;
		}
		const { hole } = this.#part;
		this.report.judge.look(timeSec, () => {
			const { canvas, context } = readableCanvas(picture);
			draw(context);
			return isHoleSeen(canvas, { picture: filling, ...hole });
		});
		const erased = withFilling(picture, filling, hole, move);
		picture.close();
		return erased;
	}

	/** Where it is by now; nothing while it isn't there. */
	#find(picture: ImageBitmap, timeSec: number): Move | undefined {
		const thing = this.#thing;
		const scene = thing.see(picture);
		const found = thing.find(scene);
		// What passes right before it may look like the scene, and move.
		const isSceneStill = scene !== undefined && isStill(scene);
		this.#staysPut &&=
			(isSceneStill || this.report.isHidden) && (!found || isStill(found.move));
		if (!this.#staysPut) return thing.goOn(found, scene, this.report, timeSec);
		thing.last = noMove;
		this.report.noteInPlace();
		return noMove;
	}

	/** What passes before a thing that stays in its place is left out. Gives how much of it is hidden. */
	#sparePassers(
		filling: OffscreenCanvas,
		draw: (context: OffscreenCanvasRenderingContext2D) => void,
		timeSec: number,
	): number {
		const context = filling.getContext(
			"2d",
		) as OffscreenCanvasRenderingContext2D;
		const now = this.#pixelsOf(draw);
		const pixels = context.getImageData(0, 0, now.width, now.height);
		const hidden = sparePassers(pixels, now, this.#look);
		if (this.#staysPut) context.putImageData(pixels, 0, 0);
		return Math.max(hidden, this.#coming?.shareAt(timeSec) ?? 0);
	}

	/** Whether it can't be told from what passes before it: that would be smeared. */
	#isUnclear(hidden: number): boolean {
		this.#wasUnclear =
			hidden > (this.#wasUnclear ? clearAgainShare : mostHiddenShare);
		return this.#wasUnclear;
	}

	/** The part of a picture that a filling covers. */
	#pixelsOf(
		draw: (context: OffscreenCanvasRenderingContext2D) => void,
	): ImageData {
		const { left, top, right, bottom } = this.#part.hole;
		const [width, height] = [right - left, bottom - top];
		const { context } = readableCanvas({ width, height });
		context.translate(-left, -top);
		draw(context);
		return context.getImageData(0, 0, width, height);
	}
}
