import { readUpright } from "../../../../../engine/photo/file/readPhoto.ts";

/** What comes into the place of a green wall. */
export interface Backdrop {
	picture: ImageBitmap;
	/** Of a plain one. */
	color?: string;
}

/** As many pixels as a film shows. */
const mostPixels = 1920 * 1080;

/** A colour such as "#ffffff", or a photo. */
export async function backdropOf(chosen: string | Blob): Promise<Backdrop> {
	if (typeof chosen !== "string") {
		const whole = await readUpright(chosen);
		const { width, height } = whole;
		const scale = Math.min(1, Math.sqrt(mostPixels / (width * height)));
		const picture = await createImageBitmap(whole, {
			resizeWidth: Math.ceil(width * scale),
			resizeHeight: Math.ceil(height * scale),
			resizeQuality: "high",
		});
		whole.close();
		return { picture };
	}
	const canvas = new OffscreenCanvas(2, 2);
	const context = canvas.getContext("2d");
	if (context) {
		context.fillStyle = chosen;
		context.fillRect(0, 0, 2, 2);
	}
	return { picture: canvas.transferToImageBitmap(), color: chosen };
}
