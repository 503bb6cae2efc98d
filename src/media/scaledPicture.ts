import { pictureFile } from "../../engine/media/pictures/pictureFile.ts";

/** A picture's file, no wider than `widestPixels`; the bitmap is used up. */
export function scaledPicture(
	picture: ImageBitmap,
	widestPixels: number,
	type: "image/png" | "image/jpeg",
): Promise<Blob> {
	const scale = Math.min(1, widestPixels / picture.width);
	const size = {
		width: Math.round(picture.width * scale),
		height: Math.max(1, Math.round(picture.height * scale)),
	};
	return pictureFile(picture, type, size, type === "image/jpeg");
}
