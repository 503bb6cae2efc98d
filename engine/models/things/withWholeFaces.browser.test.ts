/*
 * Checks with a photo and the models themselves that a face missing from a mask is filled in when
 * the head above it is covered, and left alone when it is not. Each case reads a single place in
 * the middle of the face.
 */
import { expect, test } from "vitest";
import portrait from "../fixtures/astronaut.jpg?url";
import { Models } from "../models.ts";
import { withWholeFaces } from "./withWholeFaces.ts";

const models = new Models({
	openModelFile: async (path) =>
		new File([await (await fetch(`/${path}`)).blob()], path),
	threads: async () => 1,
	goesOn: async () => {},
});

const side = 100;
const face = { x: 0.44, y: 0.22 };

test.each([
	["whose head was found", true, (y: number) => y < 1],
	["whose head is another's", false, (y: number) => y > 0.4],
])(
	"a face that was left out belongs to those %s: %s",
	async (_, belongs, isIn) => {
		const picture = await createImageBitmap(
			await (await fetch(portrait)).blob(),
		);
		const shares = Float32Array.from({ length: side ** 2 }, (_, at) => {
			const [x, y] = [(at % side) / side, Math.floor(at / side) / side];
			// In the second case the hole changes nothing: what lies below 0.4 is at least 0.18
			// from the face anyway.
			return isIn(y) && Math.hypot(x - face.x, y - face.y) > 0.08 ? 1 : 0;
		});
		const mask = { width: side, height: side, shares };
		const whole = await withWholeFaces(mask, picture, models);
		const at = Math.floor(face.y * side) * side + Math.floor(face.x * side);
		expect(whole.shares[at]).toBe(belongs ? 1 : 0);
	},
);
