/*
 * Paints light that depends on the column alone, and checks that only a wide, gradual change
 * inside the hole counts as running together.
 */
import { expect, test } from "vitest";
import { runsTogether } from "./runsTogether.ts";

const [width, height] = [80, 60];
const isHole = (x: number, y: number) => x > 20 && x < 60 && y > 10 && y < 50;

// The edge shows in two of the 35 inner columns, more than 3% of the places, so the 0.97 quantile
// is its full step of 170.
test.each([
	["a smear from light to dark", (x: number) => 230 - 4.5 * (x - 20), true],
	["an edge between them", (x: number) => (x < 40 ? 220 : 50), false],
	["a wall in soft light", (x: number) => 200 - (x - 20) / 2, false],
])("sees %s", (_, light, is) => {
	const data = new Uint8ClampedArray(width * height * 4);
	const alpha = new Uint8Array(width * height);
	for (let at = 0; at < alpha.length; at++) {
		const [x, y] = [at % width, Math.floor(at / width)];
		data.fill(light(x), at * 4, at * 4 + 3);
		alpha[at] = isHole(x, y) ? 255 : 0;
	}
	const photo = { width, height, data };
	expect(runsTogether(photo, { width, height, alpha })).toBe(is);
});
