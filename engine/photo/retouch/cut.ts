import { liftSubject } from "../../mask/lift/liftSubject.ts";
import { openMask } from "../../mask/maskPicture.ts";
import { readBeside } from "../file/readPhoto.ts";
import { type Patch, patch } from "./patch.ts";
import type { Retoucher } from "./retoucher.ts";
import { shadowOf } from "./shadowOf.ts";

/**
 * Leaves the subject of a photo, with another background or none; or with its shadow alone, where
 * `hole` is what the photo shows without both.
 */
export interface Cut {
	/** A file with what the subject covers. */
	mask: string;
	behind?: { color: string } | { path: string } | { hole: Patch };
}

export const cut: Retoucher<Cut> = async (
	photo,
	{ mask, behind },
	openFile,
	isWide,
) => {
	const cover = await openMask(mask, openFile);
	const subject = await liftSubject(photo, cover);
	if (!behind) return subject;
	const { width, height } = photo;
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	if ("color" in behind) {
		context.fillStyle = behind.color;
		context.fillRect(0, 0, width, height);
	} else if ("hole" in behind) {
		const ground = await patch(photo, behind.hole, openFile, isWide);
		context.drawImage(shadowOf(photo, ground, cover), 0, 0, width, height);
		ground.close();
	} else {
		const picture = await readBeside(await openFile(behind.path), isWide);
		const scale = Math.max(width / picture.width, height / picture.height);
		const [across, down] = [picture.width * scale, picture.height * scale];
		context.imageSmoothingQuality = "high";
		context.drawImage(
			picture,
			(width - across) / 2,
			(height - down) / 2,
			across,
			down,
		);
		picture.close();
	}
	context.drawImage(subject, 0, 0);
	subject.close();
	return canvas.transferToImageBitmap();
};
