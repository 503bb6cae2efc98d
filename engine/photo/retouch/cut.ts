import { liftSubject } from "../../mask/liftSubject.ts";
import { openMask } from "../../mask/maskPicture.ts";
import { readBeside } from "../file/readPhoto.ts";
import type { Retoucher } from "./retoucher.ts";

/** Leaves the subject of a photo, with another background or none. */
export interface Cut {
	/** A file with what the subject covers. */
	mask: string;
	behind?: { color: string } | { path: string };
}

export const cut: Retoucher<Cut> = async (
	photo,
	{ mask, behind },
	openFile,
	isWide,
) => {
	const subject = await liftSubject(photo, await openMask(mask, openFile));
	if (!behind) return subject;
	const { width, height } = photo;
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	if ("color" in behind) {
		context.fillStyle = behind.color;
		context.fillRect(0, 0, width, height);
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
