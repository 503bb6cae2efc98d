import type { Retoucher } from "./retoucher.ts";

/** A picture that takes the place of a part of the photo; see-through parts leave it. */
export interface Patch {
	path: string;
	left: number;
	top: number;
	width: number;
	height: number;
}

export const patch: Retoucher<Patch> = async (
	photo,
	{ path, left, top, width, height },
	openFile,
) => {
	const canvas = new OffscreenCanvas(photo.width, photo.height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.drawImage(photo, 0, 0);
	const picture = await createImageBitmap(await openFile(path));
	context.drawImage(
		picture,
		left * photo.width,
		top * photo.height,
		width * photo.width,
		height * photo.height,
	);
	picture.close();
	return canvas.transferToImageBitmap();
};
