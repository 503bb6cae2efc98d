import type { Pass } from "../render/framePlan.ts";
import { GraphicsLostError } from "../render/graphicsLostError.ts";
import type { OpenFile } from "../render/openFile.ts";
import { arrange } from "./collage.ts";
import { drawTexts } from "./drawTexts.ts";
import { readBeside } from "./file/readPhoto.ts";
import { mostPixels } from "./largePhoto.ts";
import { lookInPieces } from "./lookInPieces.ts";
import { paperOf, pictureOn } from "./paper.ts";
import { PhotoCanvas } from "./photoCanvas.ts";
import { type PhotoEdit, type PhotoShape, sizeAfter } from "./photoEdit.ts";
import { retouch } from "./retouch/retouch.ts";

/** Works edits out on photos of any size, out of sight. */
export class Darkroom {
	#canvas?: PhotoCanvas;

	constructor(private readonly openFile: OpenFile) {}

	/** The graphics side has failed, and with it what came out so far. */
	get isLost(): boolean {
		return this.#canvas?.isLost ?? false;
	}

	/**
	 * The photo after an edit. `isWide`: its colours go further than common ones. The one before
	 * is closed as soon as it is no longer needed, and both when this fails or is stopped: two
	 * of 50 megapixels take 400 MB.
	 */
	async develop(
		photo: ImageBitmap,
		edit: PhotoEdit,
		isWide: boolean,
		signal?: AbortSignal,
	): Promise<ImageBitmap> {
		const { openFile } = this;
		let result = photo;
		const follow = async (
			work: (photo: ImageBitmap) => Promise<ImageBitmap> | ImageBitmap,
		) => {
			const before = result;
			try {
				signal?.throwIfAborted();
				result = await work(before);
			} catch (error) {
				before.close();
				throw error;
			}
			if (result !== before) before.close();
		};
		const { collage, shape, texts } = edit;
		if (collage)
			await follow((photo) =>
				arrange(photo, collage, async (path) =>
					readBeside(await openFile(path), isWide),
				),
			);
		for (const change of edit.retouch ?? [])
			await follow((photo) => retouch(photo, [change], openFile, isWide));
		if (edit.looks.length) {
			const canvas = this.#openCanvas();
			const sides = [result.width, result.height] as const;
			if (
				sides[0] * sides[1] > mostPixels ||
				Math.max(...sides) > canvas.longestSide
			)
				for (const look of edit.looks)
					await follow((photo) => lookInPieces(canvas, photo, look, signal));
			else await follow((photo) => lookAtOnce(canvas, photo, edit.looks));
		}
		if (shape) await follow((photo) => reshape(photo, shape));
		if (texts) await follow((photo) => drawTexts(photo, texts, openFile));
		return result;
	}

	#openCanvas(): PhotoCanvas {
		if (this.isLost) this.close();
		this.#canvas ??= new PhotoCanvas(new OffscreenCanvas(1, 1));
		return this.#canvas;
	}

	/** Gives everything back that the graphics card holds for it. */
	close(): void {
		this.#canvas?.close();
		this.#canvas = undefined;
	}
}

function lookAtOnce(
	canvas: PhotoCanvas,
	photo: ImageBitmap,
	looks: readonly Pass[],
): ImageBitmap {
	canvas.take(photo);
	canvas.draw({ looks });
	const result = canvas.canvas.transferToImageBitmap();
	if (!canvas.isLost) return result;
	result.close();
	throw new GraphicsLostError();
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
