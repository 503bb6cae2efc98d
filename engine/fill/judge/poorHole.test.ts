/*
 * Paints a grey checkerboard whose contrast drops or stays the same inside a centred square, and
 * checks when `isPoorHole` takes that square for a smear.
 */
import { expect, test } from "vitest";
import { isPoorHole } from "./poorHole.ts";

const side = 120;

test.each([
	[
		"somebody's place in a busy room",
		{ size: 0.27, around: 10, inside: 7 },
		true,
	],
	[
		"as much detail as around it",
		{ size: 0.27, around: 10, inside: 10 },
		false,
	],
	[
		"something small in a busy room",
		{ size: 0.15, around: 10, inside: 7 },
		false,
	],
	[
		"somebody's place in a calm room",
		{ size: 0.27, around: 6, inside: 4 },
		false,
	],
])("sees where detail is missing: %s", (_, { size, around, inside }, is) => {
	const data = new Uint8ClampedArray(side ** 2 * 4);
	const alpha = new Uint8Array(side ** 2);
	const reach = (size * side) / 2;
	for (let at = 0; at < alpha.length; at++) {
		const [x, y] = [at % side, Math.floor(at / side)];
		const isHole =
			Math.max(...[x, y].map((to) => Math.abs(to - side / 2))) < reach;
		const contrast = isHole ? inside : around;
		// The left and upper neighbours both differ by the contrast, so the measured detail is
		// twice it: 10 gives 20, above `livelyDetail`, and 6 gives 12, below it.
		data.fill(120 + ((x + y) % 2) * contrast, at * 4, at * 4 + 3);
		alpha[at] = isHole ? 255 : 0;
	}
	const photo = { width: side, height: side, data };
	expect(isPoorHole(photo, { width: side, height: side, alpha })).toBe(is);
});
