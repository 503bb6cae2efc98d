import { readableCanvas } from "../../media/readableCanvas.ts";
import type { Size } from "../../render/placement.ts";

/** Light that takes nothing away and adds nothing. */
const none = 128;

/** Makes a part of a picture lighter by what `lightOf` tells, which may be smaller. */
export function addLight(
	picture: OffscreenCanvas,
	light: readonly Float32Array[],
	{ width, height }: Size,
): void {
	const change = new ImageData(width, height);
	for (let at = 0; at < width * height; at++) {
		for (const [part, values] of light.entries())
			change.data[at * 4 + part] = none + (values[at] as number);
		change.data[at * 4 + 3] = 255;
	}
	const small = readableCanvas({ width, height });
	small.context.putImageData(change, 0, 0);
	const large = readableCanvas(picture);
	large.context.drawImage(small.canvas, 0, 0, picture.width, picture.height);
	const context = picture.getContext("2d") as OffscreenCanvasRenderingContext2D;
	const all = [0, 0, picture.width, picture.height] as const;
	const pixels = context.getImageData(...all);
	const { data } = large.context.getImageData(...all);
	for (let at = 0; at < data.length; at += 4) {
		if (!pixels.data[at + 3]) continue;
		for (let part = at; part < at + 3; part++)
			pixels.data[part] =
				(pixels.data[part] as number) + (data[part] as number) - none;
	}
	context.putImageData(pixels, 0, 0);
}
