/*
 * Paints a red thing and a dark box on a small grey raster, asks `clingingTo` what belongs to the
 * thing, and looks at one pixel of the box. One mask serves as both thing and subject. Only the
 * first case expects the box to be taken.
 */
import { expect, test } from "vitest";
import { clingingTo } from "./clinging.ts";

const [width, height] = [160, 120];
const lit = 180;
const evenly = () => lit;
/** Leaves: some in the light, some not. */
const leaves = (x: number, y: number) =>
	lit - 40 * (((x >> 3) * 7 + (y >> 3) * 5 + ((x * y) >> 9)) % 4);

type Box = [left: number, top: number, width: number, height: number];
const isIn = ([left, top, wide, tall]: Box, x: number, y: number) =>
	x >= left && x < left + wide && y >= top && y < top + tall;

// In the third case the foot begins at row 67.2 (20 + 0.8 × 59), below the dark rows 52 to 59. In
// the last, 396 dark pixels stay visible, more than the thing's 168.
test.each<[string, typeof lit | undefined, Box, Box, boolean]>([
	["a shadow at its foot", lit, [60, 30, 30, 40], [85, 62, 25, 12], true],
	["no dark leaves", undefined, [60, 30, 30, 40], [85, 62, 25, 12], false],
	[
		"nothing that begins higher up",
		lit,
		[60, 20, 30, 60],
		[90, 52, 20, 8],
		false,
	],
	[
		"nothing where its foot isn't seen",
		lit,
		[60, 15, 30, 105],
		[90, 96, 20, 14],
		false,
	],
	[
		"nothing larger than itself",
		lit,
		[70, 60, 12, 14],
		[58, 72, 30, 14],
		false,
	],
])("takes with a thing: %s", (_, even, thing, dark, isTaken) => {
	const data = new Uint8ClampedArray(4 * width * height).fill(255);
	const alpha = new Uint8Array(width * height);
	const ground = even ? evenly : leaves;
	for (let y = 0, at = 0; y < height; y++)
		for (let x = 0; x < width; x++, at++) {
			// A wall behind, so that the thing stands.
			const light = y < 25 ? 250 : ground(x, y);
			const shade = isIn(dark, x, y) ? lit * 0.4 : light;
			const color = isIn(thing, x, y) ? [220, 20, 20] : [shade, shade, shade];
			data.set(color, 4 * at);
			if (isIn(thing, x, y)) alpha[at] = 255;
		}
	const mask = { width, height, alpha };
	const found = clingingTo({ width, height, data }, mask, mask).alpha;
	const [left, top, wide, tall] = dark;
	// Far enough right to miss the thing where both overlap: column 103 in the first case, past
	// its last column 89.
	const middle = (top + (tall >> 1)) * width + left + Math.round(wide * 0.7);
	expect((found[middle] as number) > 0).toBe(isTaken);
});
