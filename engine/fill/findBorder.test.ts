/*
 * Paints pictures pixel by pixel and checks the widths that `findBorder` gives for their four
 * sides.
 */
import { expect, test } from "vitest";
import { findBorder } from "./findBorder.ts";

const [width, height] = [240, 160];

/** A meadow under a sky, with a post at the left; around it, lines of a scanned slide. */
function picture(border: { right: number; bottom: number }) {
	const data = new Uint8ClampedArray(width * height * 4);
	for (let y = 0; y < height; y++)
		for (let x = 0; x < width; x++) {
			const grain = ((x * 7 + y * 13 + x * y) % 11) - 5;
			const shown =
				y < 70 ? [120, 160, 220] : [90 + 5 * grain, 130 + 5 * grain, 60];
			const isBorder = x >= width - border.right || y >= height - border.bottom;
			// Five of the twelve parts of a left column are all sky, so `difference`, the fourth
			// smallest, stays 0 there despite the post.
			const post = x < 3 && y > 80 ? [200, 190, 180] : shown;
			data.set([...(isBorder ? [62, 50, 70] : post), 255], (y * width + x) * 4);
		}
	return { width, height, data };
}

test("finds none in the gap between two boards", () => {
	const data = new Uint8ClampedArray(width * height * 4).fill(120);
	// Row 3 differs from row 0 by 100, but row 6 is like row 0 again, so no border is counted.
	data.fill(20, 3 * width * 4, 4 * width * 4);
	const none = { top: 0, right: 0, bottom: 0, left: 0 };
	expect(findBorder({ width, height, data })).toEqual(none);
});

test.each([
	["the lines around a slide", { right: 4, bottom: 2 }],
	["none where something stands at a side", { right: 0, bottom: 0 }],
])("finds %s", (_, border) => {
	const found = findBorder(picture(border));
	expect([found.top, found.left]).toEqual([0, 0]);
	for (const side of ["right", "bottom"] as const) {
		expect(found[side]).toBeGreaterThanOrEqual(border[side]);
		expect(found[side]).toBeLessThanOrEqual(border[side] + 3);
	}
});
