import { expect, test } from "vitest";
import { CutFinder } from "./cutFinder.ts";

/** Lights on a dark stage, `moved` to the right. */
function stage(lights: readonly number[], moved = 0, brightness = 40) {
	const context = new OffscreenCanvas(320, 180).getContext(
		"2d",
	) as OffscreenCanvasRenderingContext2D;
	context.fillRect(0, 0, 320, 180);
	context.fillStyle = `rgb(${brightness} ${brightness} ${brightness})`;
	for (const at of lights) context.fillRect(at + moved, 30, 60, 120);
	return createImageBitmap(context.canvas);
}

test("notices a hard cut between dark pictures, but no quick camera, no flash and nothing in the dark", async () => {
	const pictures = {
		first: stage([20, 200]),
		panned: stage([20, 200], 15),
		pannedOn: stage([20, 200], 30),
		flash: stage([20, 200], 30, 90),
		cut: stage([120]),
		still: stage([120]),
		dark: stage([]),
		darkStill: stage([]),
	};
	const cuts = new CutFinder(0.45);
	const found: string[] = [];
	for (const [name, picture] of Object.entries(pictures))
		if (cuts.isCut(await picture)) found.push(name);
	expect(found).toEqual(["cut", "dark"]);
});
