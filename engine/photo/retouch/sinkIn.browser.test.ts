import { expect, test } from "vitest";
import { readableCanvas } from "../../media/readableCanvas.ts";
import { sinkIn } from "./sinkIn.ts";

const [width, height] = [300, 400];

/** How much is left of a leg at so many pixels above its foot, on ground that differs by so much. */
async function legOn(unevenness: number): Promise<(above: number) => number> {
	const ground = readableCanvas({ width, height });
	const image = new ImageData(width, height);
	let seed = 7;
	for (let at = 0; at < image.data.length; at += 4) {
		seed = (seed * 48271) % 2147483647;
		image.data.fill(120 + ((seed % 3) - 1) * unevenness, at, at + 3);
		image.data[at + 3] = 255;
	}
	ground.context.putImageData(image, 0, 0);
	const thing = readableCanvas({ width, height });
	thing.context.fillRect(100, 0, 100, 390);
	sinkIn(thing.canvas, await createImageBitmap(ground.canvas), 0, 0);
	return (above) => {
		const { data } = thing.context.getImageData(110, 389 - above, 80, 1);
		return (
			data.reduce((sum, value, at) => sum + (at % 4 < 3 ? 0 : value), 0) / 80
		);
	};
}

test("grass comes before a foot that is put into it, and a floor doesn't", async () => {
	const inGrass = await legOn(40);
	expect(inGrass(0)).toBeLessThan(128);
	expect(inGrass(30)).toBe(255);
	expect((await legOn(2))(0)).toBe(255);
});
