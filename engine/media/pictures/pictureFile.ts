import type { Size } from "../../render/placement.ts";

/** Behind what is see-through where a file has no room for that: on black, dark hair would be lost. */
export const ground = "#8c8c8c";

/** A picture as a file, and in another size if wanted; the bitmap is used up. */
export async function pictureFile(
	picture: ImageBitmap,
	type: "image/png" | "image/jpeg",
	{ width, height }: Size = picture,
	onGround = false,
): Promise<Blob> {
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d");
	if (!context) throw new Error("No canvas to draw on");
	context.imageSmoothingQuality = "high";
	if (onGround) {
		context.fillStyle = ground;
		context.fillRect(0, 0, width, height);
	}
	context.drawImage(picture, 0, 0, width, height);
	picture.close();
	return canvas.convertToBlob({ type });
}
