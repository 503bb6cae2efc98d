import type { Size } from "../../render/placement.ts";

/** A picture as a file, and in another size if wanted; the bitmap is used up. */
export async function pictureFile(
	picture: ImageBitmap,
	type: "image/png" | "image/jpeg",
	{ width, height }: Size = picture,
): Promise<Blob> {
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d");
	if (!context) throw new Error("No canvas to draw on");
	context.imageSmoothingQuality = "high";
	context.drawImage(picture, 0, 0, width, height);
	picture.close();
	return canvas.convertToBlob({ type });
}
