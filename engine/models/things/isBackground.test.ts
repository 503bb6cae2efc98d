/*
 * Draws a sky, a kite and a person as small masks of ones and zeros, and checks which count as
 * background and what a near miss by a finger means.
 */
import { expect, test } from "vitest";
import { isBackground, isMissed, leftOutBeside } from "./isBackground.ts";

const size = { width: 60, height: 40 };
const maskOf = (isThere: (x: number, y: number) => boolean) => ({
	...size,
	shares: Float32Array.from({ length: size.width * size.height }, (_, at) =>
		isThere(at % size.width, Math.floor(at / size.width)) ? 1 : 0,
	),
});

const kite = (x: number, y: number) => Math.hypot(x - 30, y - 10) < 2;
const sky = maskOf((x, y) => y < 20 && !kite(x, y));
const person = maskOf((x) => x > 5 && x < 55);

test("tells skies and floors from things, however near the camera these are", () => {
	// Along the lines three pixels inside the edge the sky counts 60 + 20 + 20 = 100, above the 44
	// needed.
	expect(isBackground(sky)).toBe(true);
	expect(isBackground(sky, maskOf(kite))).toBe(true);
	expect(isBackground(maskOf(kite))).toBe(false);
	// The person counts 98 there, too, and is spared only because the subject covers all of it.
	expect(isBackground(person, person)).toBe(false);
});

test("finds what a finger has just missed, and nothing farther away", () => {
	const found = leftOutBeside(sky, { x: 33.5 / 60, y: 10 / 40 });
	expect(found && kite(found.x * 60 - 0.5, found.y * 40 - 0.5)).toBe(true);
	expect(leftOutBeside(sky, { x: 0.8, y: 0.2 })).toBeUndefined();
	expect(isMissed(maskOf(kite), { x: 33.5 / 60, y: 10 / 40 })).toBe(true);
	expect(isMissed(person, { x: 0.05, y: 0.5 })).toBe(false);
	// An empty mask has no share far from the finger either, so it needs its own check.
	expect(
		isMissed(
			maskOf(() => false),
			{ x: 0.5, y: 0.5 },
		),
	).toBe(false);
});
