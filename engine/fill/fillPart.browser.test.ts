import { expect, test } from "vitest";
import { readableCanvas } from "../media/readableCanvas.ts";
import { fillPart } from "./fillPart.ts";

/** A ball in the sky, and a mask that was painted over it at another size. */
async function ballInTheSky() {
	const { canvas, context } = readableCanvas({ width: 900, height: 600 });
	const sky = context.createLinearGradient(0, 0, 0, 600);
	sky.addColorStop(0, "rgb(40, 90, 200)");
	sky.addColorStop(1, "rgb(140, 190, 240)");
	context.fillStyle = sky;
	context.fillRect(0, 0, 900, 600);
	context.fillStyle = "red";
	context.fillRect(400, 200, 60, 60);
	const mask = readableCanvas({ width: 300, height: 200 });
	mask.context.fillRect(131, 64, 25, 25);
	return { photo: await createImageBitmap(canvas), mask: mask.canvas, context };
}

test("takes a thing away, with a soft edge, and leaves the rest as it was", async () => {
	const { photo, mask, context } = await ballInTheSky();
	const part = fillPart(photo, mask);
	if (!part) throw new Error("Nothing was filled");
	expect(part.picture.width).toBeLessThan(150);
	context.drawImage(part.picture, part.left, part.top);
	const { data } = context.getImageData(0, 0, 900, 600);
	const reddest = data.reduce((most, value, at) =>
		at % 4 ? most : Math.max(most, value),
	);
	expect(reddest).toBeLessThan(145);
});

test("has nothing to do where a mask is empty", async () => {
	const { photo } = await ballInTheSky();
	const { canvas } = readableCanvas({ width: 30, height: 20 });
	expect(fillPart(photo, canvas)).toBeUndefined();
});
