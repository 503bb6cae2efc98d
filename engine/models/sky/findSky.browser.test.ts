import "../../../test/twoCores.ts";
import { expect, test } from "vitest";
import { modelEngine } from "../../../src/native/modelEngine.ts";
import { drawMask } from "../../mask/maskPicture.ts";
import portrait from "../fixtures/astronaut.jpg?url";

const outdoors = "/assets/home/header_outdoors.poster.jpg";

const picture = async (url: string) =>
	createImageBitmap(await (await fetch(url)).blob());

test("finds the sky with its clouds above mountains, and none in a studio, in the evening or at night", async () => {
	const sky = await modelEngine.calls.findSky(await picture(outdoors));
	if (typeof sky === "string") throw new Error(sky);
	const at = (x: number, y: number) => {
		const { width, height, alpha } = sky;
		return alpha[Math.floor(y * height) * width + Math.floor(x * width)] ?? -1;
	};
	const places = {
		blue: at(0.4, 0.05),
		cloud: at(0.2, 0.2),
		edge: at(0.005, 0.01),
		rock: at(0.6, 0.35),
		snow: at(0.9, 0.68),
		meadow: at(0.3, 0.9),
	};
	const isSky = Object.entries(places).map(([name, cover]) => [
		name,
		cover > 200 ? "sky" : cover < 30 ? "ground" : cover,
	]);
	expect(Object.fromEntries(isSky)).toEqual({
		blue: "sky",
		cloud: "sky",
		edge: "sky",
		rock: "ground",
		snow: "ground",
		meadow: "ground",
	});
	expect(await modelEngine.calls.findSky(await picture(portrait))).toBe(
		"notFound",
	);
	for (const filter of ["brightness(0.4)", "sepia(1) saturate(2)"]) {
		const late = new OffscreenCanvas(504, 300);
		const context = late.getContext("2d") as OffscreenCanvasRenderingContext2D;
		context.filter = filter;
		context.drawImage(await picture(outdoors), 0, 0, 504, 300);
		const found = await modelEngine.calls.findSky(late.transferToImageBitmap());
		expect(found, filter).toBe("notByDay");
	}
	// Under a bright sky only the ground may be dark.
	const shadow = new OffscreenCanvas(504, 300);
	const shade = shadow.getContext("2d") as OffscreenCanvasRenderingContext2D;
	shade.fillRect(0, 0, 504, 300);
	shade.globalAlpha = 0.25;
	shade.drawImage(await picture(outdoors), 0, 0, 504, 300);
	shade.globalAlpha = 1;
	const bright = new OffscreenCanvas(504, 300);
	const light = bright.getContext("2d") as OffscreenCanvasRenderingContext2D;
	light.drawImage(drawMask(sky), 0, 0, 504, 300);
	light.globalCompositeOperation = "source-in";
	light.drawImage(await picture(outdoors), 0, 0, 504, 300);
	shade.drawImage(bright, 0, 0);
	const inShade = await modelEngine.calls.findSky(
		shadow.transferToImageBitmap(),
	);
	expect(inShade).toMatchObject({ width: 504 });
});
