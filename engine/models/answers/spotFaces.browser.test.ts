import { expect, test } from "vitest";
import { openStorageFile } from "../../../src/backend/storage/storageFiles.ts";
import portrait from "../fixtures/astronaut.jpg?url";
import { Models } from "../models.ts";
import { spotFaces } from "./spotFaces.ts";

/** The middle of the face in the portrait, and its size. */
const face = { x: 224, y: 124, size: 105 };

test("spots faces that are small, in the dark or cut by the picture's side, and nothing else", async () => {
	const photo = await createImageBitmap(await (await fetch(portrait)).blob());
	const picture = new OffscreenCanvas(1000, 500);
	const context = picture.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillStyle = "#6a7f5b";
	context.fillRect(0, 0, 1000, 500);
	const people = [
		{ x: 150, y: 150, size: 130, light: 100 },
		{ x: 420, y: 120, size: 40, light: 100 },
		{ x: 600, y: 300, size: 90, light: 20 },
		{ x: 990, y: 200, size: 110, light: 100 },
	];
	for (const { x, y, size, light } of people) {
		const scale = size / face.size;
		context.setTransform(scale, 0, 0, scale, x, y);
		context.filter = `brightness(${light}%)`;
		context.drawImage(photo, 134, 24, 180, 230, -90, -100, 180, 230);
	}
	const models = new Models({
		openModelFile: (path) => openStorageFile(path),
		threads: async () => 1,
		goesOn: async () => {},
	});
	const [spotter] = await models.open(["onnxFaceSpotter"]);
	const whole = { centre: { x: 500, y: 250 }, width: 1000, height: 500 };
	const found = await spotFaces(spotter, picture, whole, 768, 0.3);
	const placed = people.map(({ x, y, size }) =>
		found.filter(
			({ centre, width }) =>
				Math.hypot(centre.x - x, centre.y - y) < size / 3 &&
				Math.abs(Math.log(width / size)) < 0.5,
		),
	);
	expect(placed.map(({ length }) => length)).toEqual([1, 1, 1, 1]);
	expect(found.length).toBe(people.length);
});
