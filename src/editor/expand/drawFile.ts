import type { Size } from "../../../engine/render/placement.ts";

/** Draws a picture to be sent: a .png or a .jpeg, as its name says. */
export async function drawFile(
	name: string,
	{ width, height }: Size,
	paint: (context: OffscreenCanvasRenderingContext2D) => void,
): Promise<File> {
	const canvas = new OffscreenCanvas(width, height);
	paint(canvas.getContext("2d") as OffscreenCanvasRenderingContext2D);
	const type = `image/${name.split(".")[1]}`;
	const file = await canvas.convertToBlob({ type, quality: 0.95 });
	return new File([file], name, { type });
}
