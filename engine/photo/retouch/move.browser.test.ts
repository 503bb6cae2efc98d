import { expect, test } from "vitest";
import { readableCanvas } from "../../media/readableCanvas.ts";
import { grainOf } from "./grain.ts";
import { retouch } from "./retouch.ts";

const size = { width: 800, height: 400 };

/** A thing on a wall, and a camera that saw both in little light. */
async function grainyPhoto(): Promise<ImageBitmap> {
	const { canvas, context } = readableCanvas(size);
	const image = new ImageData(size.width, size.height);
	let seed = 7;
	for (let at = 0; at < image.data.length; at += 4) {
		seed = (seed * 48271) % 2147483647;
		const grain = (seed % 25) - 12;
		const isThing = (at / 4) % size.width < 200;
		image.data.fill((isThing ? 150 : 90) + grain, at, at + 3);
		image.data[at + 3] = 255;
	}
	context.putImageData(image, 0, 0);
	return createImageBitmap(canvas);
}

test.each([
	["by parts of pixels", { scale: 1, angle: 0 }],
	["larger", { scale: 1.9, angle: 0 }],
	["turned", { scale: 1, angle: 8 }],
])(
	"a thing has the photo's grain where it is put %s",
	async (_name, change) => {
		const mask = readableCanvas(size);
		mask.context.fillRect(0, 0, 200, 400);
		const file = new File([await mask.canvas.convertToBlob()], "mask.png");
		const photo = await grainyPhoto();
		const moved = await retouch(
			photo,
			[
				{
					kind: "move",
					mask: `${_name}.png`,
					middle: { x: 0.125, y: 0.5 },
					hole: { path: "hole.png", left: 0, top: 0, width: 0.25, height: 1 },
					x: 0.5004,
					y: 0,
					...change,
				},
			],
			async () => file,
		);
		const [before, after] = [photo, moved].map((picture, at) => {
			const part = readableCanvas({ width: 160, height: 160 });
			part.context.drawImage(picture, at ? -420 : -20, -120);
			return grainOf(part.canvas);
		}) as [number, number];
		expect(after / before).toBeGreaterThan(0.85);
		expect(after / before).toBeLessThan(1.15);
	},
);
