import { expect, test } from "vitest";
import { specksOf } from "./specksOf.ts";

const [width, height] = [1200, 800];
type Color = [red: number, green: number, blue: number];
const sky: Color = [190, 210, 220];
const skin: Color = [220, 170, 150];

/** So many small dots on a calm ground, each with the colour and the neighbour that it is given. */
function dotted(
	count: number,
	ground: Color,
	dot: Color,
	{ size = 3, beside = ground } = {},
) {
	const data = new Uint8ClampedArray(width * height * 4);
	for (let at = 0; at < width * height; at++) data.set(ground, at * 4);
	const parts = Array.from({ length: count }, (_, index) => {
		const [left, top] = [100 + index * 50, 100 + index * 30];
		const part: number[] = [];
		for (let y = top; y < top + size; y++) {
			for (let x = left; x < left + size; x++) part.push(y * width + x);
			for (let x = left + size + 3; x < left + size + 20; x++)
				data.set(beside, (y * width + x) * 4);
		}
		for (const at of part) data.set(dot, at * 4);
		return part;
	});
	return specksOf(parts, { width, height, data }).length;
}

test("dust goes, and nothing that only looks like it", () => {
	const white: Color = [240, 240, 240];
	const dark: Color = [120, 80, 70];
	expect(dotted(9, sky, dark)).toBe(9);
	expect(dotted(9, skin, white)).toBe(9);
	// Birds, moles, stars, buttons, and the light in eyes.
	expect(dotted(3, sky, dark)).toBe(0);
	expect(dotted(9, skin, dark)).toBe(0);
	expect(dotted(9, [20, 20, 40], white)).toBe(0);
	expect(dotted(9, sky, dark, { size: 12 })).toBe(0);
	expect(dotted(9, skin, white, { beside: dark })).toBe(0);
});
