import { expect, test } from "vitest";
import { modelEngine } from "../../../src/native/modelEngine.ts";
import portrait from "../fixtures/astronaut.jpg?url";

test("a dog has no face that people's tools could work on", async () => {
	const dog = await fetch("/assets/ai/dog.webp");
	const photo = await createImageBitmap(await dog.blob());
	expect(await modelEngine.calls.findFaces(photo)).toEqual([]);
});

test("hides nobody where a dog looks like somebody from afar", async () => {
	const dogs = await fetch("/assets/home/header_friends.poster.jpg");
	const photo = await createImageBitmap(await dogs.blob());
	const { faces, faceless } = await modelEngine.calls.facesToHide(photo);
	expect([...faces, ...faceless]).toEqual([]);
});

test("finds faces of any size, also turned ones, with their points and irises", async () => {
	const photo = await createImageBitmap(await (await fetch(portrait)).blob());
	const picture = new OffscreenCanvas(1600, 1000);
	const context = picture.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.drawImage(photo, 0, 0, 1000, 1000);
	context.translate(1300, 300);
	context.rotate(Math.PI / 5);
	context.drawImage(photo, -150, -150, 300, 300);
	context.resetTransform();
	context.drawImage(photo, 1100, 700, 100, 100);
	const faces = await modelEngine.calls.findFaces(
		picture.transferToImageBitmap(),
	);
	/** Where the pupils are in the picture, in pixels. */
	const pupils = faces.map(({ points }) =>
		[468, 473].map((at) => {
			const { x = 0, y = 0 } = points[at] ?? {};
			return [x * 1600, y * 1000] as const;
		}),
	);
	const [left, right] = [
		[397, 198],
		[481, 202],
	] as const;
	const [cos, sin] = [Math.cos(Math.PI / 5), Math.sin(Math.PI / 5)];
	const expected = [
		(x: number, y: number) => [x, y],
		(x: number, y: number) => {
			const [across, down] = [x * 0.3 - 150, y * 0.3 - 150];
			return [
				1300 + across * cos - down * sin,
				300 + across * sin + down * cos,
			];
		},
		(x: number, y: number) => [1100 + x / 10, 700 + y / 10],
	].map((place) => [place(...left), place(...right)]);
	expect(faces.length).toBe(expected.length);
	for (const [face, eyes] of expected.entries())
		for (const [eye, [x = 0, y = 0]] of eyes.entries()) {
			const [foundX = 0, foundY = 0] = pupils[face]?.[eye] ?? [];
			const width = (faces[face]?.box.width ?? 0) * 1600;
			expect(Math.hypot(foundX - x, foundY - y) / width).toBeLessThan(0.06);
		}
});
