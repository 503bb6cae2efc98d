import { expect, test } from "vitest";
import { specksOf } from "./specksOf.ts";

const [width, height] = [1200, 300];
type Color = [red: number, green: number, blue: number];
const wall: Color = [190, 200, 205];
const skin: Color = [220, 170, 150];

/** How many go of so many small dots on a calm ground. */
function gone(
	count: number,
	ground: Color,
	dot: Color,
	{
		size = 3,
		beside = ground,
		apart = 90,
		around = wall,
		isFaded = false,
	} = {},
) {
	const data = new Uint8ClampedArray(width * height * 4);
	for (let at = 0; at < width * height; at++)
		data.set(at % width < 900 ? ground : around, at * 4);
	for (let index = 0; index < count; index++) {
		const [left, top] = [
			60 + (index % 9) * apart,
			60 + Math.floor(index / 9) * apart,
		];
		for (let y = top; y < top + size; y++) {
			for (let x = left; x < left + size; x++)
				data.set(dot, (y * width + x) * 4);
			for (let x = left + size + 3; x < left + size + 20; x++)
				data.set(beside, (y * width + x) * 4);
		}
	}
	const picture = { width, height, data };
	return specksOf({ picture, isLikely: () => true, isFaded }).length;
}

test("dust goes, and nothing that only looks like it", () => {
	const white: Color = [240, 240, 240];
	const dark: Color = [120, 80, 70];
	expect(gone(9, wall, dark)).toBe(9);
	expect(gone(9, skin, white)).toBe(9);
	// On a dark suit, but no stars.
	expect(gone(9, [40, 40, 44], white)).toBe(9);
	expect(gone(9, [20, 20, 40], white, { around: [20, 20, 40] })).toBe(0);
	// Birds, unless the print has faded.
	expect(gone(3, wall, dark)).toBe(0);
	expect(gone(3, wall, dark, { isFaded: true })).toBe(3);
	// Moles, buttons, the dots of a dress, and lights beside something dark.
	expect(gone(9, skin, dark)).toBe(0);
	expect(gone(9, wall, dark, { size: 14 })).toBe(0);
	expect(gone(20, wall, dark, { size: 5, apart: 24 })).toBe(0);
	expect(gone(9, skin, white, { beside: dark })).toBe(0);
});
