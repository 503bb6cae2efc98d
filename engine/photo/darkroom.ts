import type { Pass } from "../render/framePlan.ts";
import { GraphicsLostError } from "../render/graphicsLostError.ts";
import type { OpenFile } from "../render/openFile.ts";
import { arrange } from "./collage.ts";
import { drawTexts } from "./drawTexts.ts";
import { readBeside } from "./file/readPhoto.ts";
import { lookInPieces } from "./lookInPieces.ts";
import { paperOf, pictureOn } from "./paper.ts";
import { PhotoCanvas } from "./photoCanvas.ts";
import { type PhotoEdit, type PhotoShape, sizeAfter } from "./photoEdit.ts";
import { retouch } from "./retouch/retouch.ts";

/** Larger photos would take too much of a phone's memory at once. */
export const mostPixels = 4096 ** 2;

/** Works edits out on photos of any size, out of sight. */
export class Darkroom {
	#canvas?: PhotoCanvas;

	constructor(private readonly openFile: OpenFile) {}

	/** The graphics side has failed, and with it what came out so far. */
	get isLost(): boolean {
		return this.#canvas?.isLost ?? false;
	}

	/**
	 * The photo after an edit. `isWide`: its colours go further than common ones. The one before is closed as soon as it is no longer needed:
	 * two of 50 megapixels take 400 MB.
	 */
	async develop(
		photo: ImageBitmap,
		edit: PhotoEdit,
		isWide: boolean,
	): Promise<ImageBitmap> {
		const { openFile } = this;
		let result = photo;
		const follow = async (step: Promise<ImageBitmap> | ImageBitmap) => {
			const next = await step;
			if (next !== result) result.close();
			result = next;
		};
		if (edit.collage)
			await follow(
				arrange(result, edit.collage, async (path) =>
					readBeside(await openFile(path), isWide),
				),
			);
		if (edit.retouch?.length)
			await follow(retouch(result, edit.retouch, openFile));
		if (edit.looks.length) await follow(this.#look(result, edit.looks));
		if (edit.shape) await follow(reshape(result, edit.shape));
		if (edit.texts) await follow(drawTexts(result, edit.texts, openFile));
		return result;
	}

	async #look(
		photo: ImageBitmap,
		looks: readonly Pass[],
	): Promise<ImageBitmap> {
		if (this.isLost) this.close();
		this.#canvas ??= new PhotoCanvas(new OffscreenCanvas(1, 1));
		const canvas = this.#canvas;
		const { width, height } = photo;
		if (
			width * height > mostPixels ||
			Math.max(width, height) > canvas.longestSide
		)
			return lookInPieces(canvas, photo, looks);
		canvas.take(photo);
		canvas.draw({ looks });
		const result = canvas.canvas.transferToImageBitmap();
		if (!canvas.isLost) return result;
		result.close();
		throw new GraphicsLostError();
	}

	/** Gives everything back that the graphics card holds for it. */
	close(): void {
		this.#canvas?.close();
		this.#canvas = undefined;
	}
}

/** Cuts and turns a photo, pixel by pixel. */
function reshape(photo: ImageBitmap, shape: PhotoShape): ImageBitmap {
	const { width, height } = sizeAfter(photo, { looks: [], shape });
	const paper = paperOf(width, height);
	const isSideways = shape.quarterTurns % 2 === 1;
	const across = isSideways ? height : width;
	const down = isSideways ? width : height;
	paper.translate(width / 2, height / 2);
	paper.rotate((shape.quarterTurns * Math.PI) / 2);
	if (shape.mirrored) paper.scale(-1, 1);
	const left = Math.round(shape.cropLeft * photo.width);
	const top = Math.round(shape.cropTop * photo.height);
	paper.drawImage(photo, -across / 2 - left, -down / 2 - top);
	return pictureOn(paper);
}
