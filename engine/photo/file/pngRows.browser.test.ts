import { expect, test } from "vitest";
import { pngRows } from "./pngRows.ts";

test("a PNG written row by row holds every pixel, also see-through ones", async () => {
	const [width, height] = [37, 150];
	const pixels = new ImageData(width, height);
	for (let at = 0; at < pixels.data.length; at++)
		pixels.data[at] = at % 4 === 3 ? (at % 3 ? 255 : 0) : (at * at) >> 5;
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.putImageData(pixels, 0, 0);
	const drawn = context.getImageData(0, 0, width, height).data;

	const parts: Uint8Array<ArrayBuffer>[] = [];
	for await (const part of pngRows(await createImageBitmap(canvas), {}))
		parts.push(part);
	const image = await createImageBitmap(new Blob(parts));
	expect([image.width, image.height]).toEqual([width, height]);
	context.clearRect(0, 0, width, height);
	context.drawImage(image, 0, 0);
	expect(context.getImageData(0, 0, width, height).data).toEqual(drawn);
});
