import { expect, test } from "vitest";
import { person } from "../answers/findThings.ts";
import portrait from "../fixtures/astronaut.jpg?url";
import { Models } from "../models.ts";
import { WholePeople } from "./wholePeople.ts";

const models = new Models({
	openModelFile: async (path) =>
		new File([await (await fetch(`/${path}`)).blob()], path),
	threads: async () => 1,
	goesOn: async () => {},
});

const size = { width: 200, height: 100 };

test("gives somebody in a film their head, keeps them, and leaves others out", async () => {
	const photo = await createImageBitmap(await (await fetch(portrait)).blob());
	const canvas = new OffscreenCanvas(800, 400);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.drawImage(photo, 0, 0, 400, 400);
	context.drawImage(photo, 400, 0, 400, 400);
	const people = [0, 0.5].map((left) => ({
		kind: person,
		likelihood: 0.8,
		area: { left: left + 0.05, top: 0, width: 0.37, height: 1 },
	}));
	/** Only what is below the shoulders of the one on the left. */
	const chest = Float32Array.from({ length: 20_000 }, (_, at) => {
		const [x, y] = [at % size.width, Math.floor(at / size.width)];
		return x > 15 && x < 75 && y > 55 ? 0.99 : 0.01;
	});
	const bodies = new WholePeople();
	const facesIn = async (shares: Float32Array, things: typeof people) => {
		const whole = await bodies.complete(
			canvas,
			{ ...size, shares },
			things,
			models,
		);
		return [43, 143].map((x) => (whole.shares[25 * 200 + x] as number) > 0.5);
	};
	expect(await facesIn(chest, people)).toEqual([true, false]);
	const nothing = new Float32Array(20_000).fill(0.01);
	expect(await facesIn(nothing, people)).toEqual([true, false]);
	// For a moment nobody is found, either.
	expect(await facesIn(nothing, [])).toEqual([true, false]);
});
