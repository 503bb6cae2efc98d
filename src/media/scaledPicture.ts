import { pictureFile } from "../../engine/media/pictures/pictureFile.ts";

/** A picture's file, no wider than `widest`; the bitmap is used up. */
export function scaledPicture(
	picture: ImageBitmap,
	widest: number,
	type: "image/png" | "image/jpeg",
): Promise<Blob> {
	const scale = Math.min(1, widest / picture.width);
	const size = {
		width: Math.round(picture.width * scale),
		height: Math.max(1, Math.round(picture.height * scale)),
	};
	return pictureFile(picture, type, size, type === "image/jpeg");
}
