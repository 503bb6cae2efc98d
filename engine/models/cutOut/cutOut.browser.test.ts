import "../../../test/twoCores.ts";
import { expect, test } from "vitest";
import { modelEngine } from "../../../src/native/modelEngine.ts";
import portrait from "../fixtures/astronaut.jpg?url";

const open = async (url: string) =>
	createImageBitmap(await (await fetch(url)).blob());

/** Nobody could say what this is about. */
async function manyThings(): Promise<ImageBitmap> {
	const photos = [await open(portrait), await open("/assets/ai/parrot.webp")];
	const canvas = new OffscreenCanvas(600, 600);
	const context = canvas.getContext("2d");
	for (let tile = 0; tile < 9; tile++)
		context?.drawImage(
			photos[(tile + 1) % 2] as ImageBitmap,
			(tile % 3) * 200,
			Math.floor(tile / 3) * 200,
			200,
			200,
		);
	return canvas.transferToImageBitmap();
}

test.each([
	["somebody", () => open(portrait), true],
	["a bird", () => open("/assets/ai/parrot.webp"), true],
	["many things", manyThings, false],
])("shows %s alone only when it is sure", async (_name, picture, isSure) => {
	const subject = await modelEngine.calls.cutOut(await picture());
	expect(subject !== undefined).toBe(isSure);
});
