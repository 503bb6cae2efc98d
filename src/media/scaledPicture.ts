/** A picture's file, no wider than `widest`; the bitmap is used up. */
export async function scaledPicture(
	picture: ImageBitmap,
	widest: number,
	type: "image/png" | "image/jpeg",
): Promise<Blob> {
	const scale = Math.min(1, widest / picture.width);
	const canvas = new OffscreenCanvas(
		Math.round(picture.width * scale),
		Math.max(1, Math.round(picture.height * scale)),
	);
	const context = canvas.getContext("2d");
	if (!context) throw new Error("No canvas to draw on");
	context.imageSmoothingQuality = "high";
	context.drawImage(picture, 0, 0, canvas.width, canvas.height);
	picture.close();
	return canvas.convertToBlob({ type });
}
