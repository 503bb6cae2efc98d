import { liftSubject } from "../../mask/lift/liftSubject.ts";
import { openMask } from "../../mask/maskPicture.ts";
import type { OpenFile } from "../../render/openFile.ts";
import { takeProfile } from "../file/colorProfile.ts";
import type { Retoucher } from "./retoucher.ts";

/**
 * A part of the photo as somebody else has painted it anew, from the photo's own numbers.
 * See-through places leave the photo as it is.
 */
export interface Repaint {
	path: string;
	left: number;
	top: number;
	width: number;
	height: number;
	/** The part of the picture that is laid there, in fractions of it; all of it when absent. */
	cell?: { left: number; top: number; width: number; height: number };
	/** How much of it is seen, up to 1. */
	strength?: number;
	/** Only its colours are taken: all lights and shades, and with them every detail, stay. */
	onlyColors?: boolean;
	/** A mask over the part: of a photo without background, only what this covers is seen anew. */
	subject?: string;
}

const whole = { left: 0, top: 0, width: 1, height: 1 };

export const repaint: Retoucher<Repaint> = async (
	photo,
	{ path, strength = 1, onlyColors = false, subject, cell = whole, ...part },
	openFile,
) => {
	const canvas = new OffscreenCanvas(photo.width, photo.height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.drawImage(photo, 0, 0);
	context.imageSmoothingQuality = "high";
	context.globalAlpha = strength;
	if (onlyColors) context.globalCompositeOperation = "color";
	const picture = await pictureAt(path, openFile);
	const from = [
		cell.left * picture.width,
		cell.top * picture.height,
		cell.width * picture.width,
		cell.height * picture.height,
	] as const;
	const to = [
		part.left * photo.width,
		part.top * photo.height,
		part.width * photo.width,
		part.height * photo.height,
	] as const;
	const place = [...from, ...to] as const;
	if (subject) {
		const { width, height } = picture;
		const paper = new OffscreenCanvas(width, height);
		const alone = paper.getContext("2d") as OffscreenCanvasRenderingContext2D;
		// As the model has seen it: a subject is lifted from what is whole.
		alone.fillStyle = "#fff";
		alone.fillRect(0, 0, width, height);
		alone.drawImage(photo, ...to, ...from);
		alone.drawImage(picture, 0, 0);
		const seen = await createImageBitmap(paper);
		const lifted = await liftSubject(seen, await openMask(subject, openFile));
		alone.globalCompositeOperation = "copy";
		alone.drawImage(lifted, 0, 0);
		alone.globalCompositeOperation = "destination-in";
		alone.drawImage(picture, 0, 0);
		for (const used of [seen, lifted]) used.close();
		// What was there before goes, too: shorter hair leaves nothing behind.
		context.globalCompositeOperation = "destination-out";
		context.drawImage(picture, ...place);
		context.globalCompositeOperation = "lighter";
		context.drawImage(paper, ...place);
	} else context.drawImage(picture, ...place);
	if (picture !== held?.picture) picture.close();
	if (onlyColors) {
		// What is see-through has none.
		context.globalAlpha = 1;
		context.globalCompositeOperation = "destination-in";
		context.drawImage(photo, 0, 0);
	}
	return canvas.transferToImageBitmap();
};

/** A finger on a slider asks for the same one again and again. Large ones take too much memory. */
let held: { path: string; picture: ImageBitmap } | undefined;
const mostHeld = 6_000_000;

async function pictureAt(
	path: string,
	openFile: OpenFile,
): Promise<ImageBitmap> {
	if (held?.path === path) return held.picture;
	const { plain } = await takeProfile(await openFile(path));
	const picture = await createImageBitmap(plain);
	if (picture.width * picture.height <= mostHeld) {
		held?.picture.close();
		held = { path, picture };
	}
	return picture;
}
