/*
 * Draws a line or a speck on an even brown print and measures what share of its pixels
 * findScratches marks; marks elsewhere aren't counted. Both shapes come once at 240 and once at
 * 185, so only their light decides.
 */
import { expect, test } from "vitest";
import { findScratches } from "./findScratches.ts";

const [width, height] = [1200, 800];

/** How much of what is drawn on a brown print is taken for damage. */
function foundOf(isThere: (x: number, y: number) => boolean, light: number) {
	const data = new Uint8ClampedArray(width * height * 4);
	const drawn: number[] = [];
	for (let y = 0, at = 0; y < height; y++)
		for (let x = 0; x < width; x++, at++) {
			// The shirt covers 9% of the print, more than its brightest hundredth, so it sets the
			// light that bare paper has to exceed.
			const isShirt = x < 300 && y < 300;
			const isDrawn = isThere(x, y);
			if (isDrawn) drawn.push(at);
			const value = isDrawn ? light : isShirt ? 185 : 100;
			const grain = (x * 31 + y * 17) % 7;
			data.set([value + grain, value * 0.92, value * 0.76, 255], at * 4);
		}
	const found = findScratches({ width, height, data });
	return drawn.filter((at) => found[at]).length / drawn.length;
}

const line = (x: number, y: number) =>
	Math.abs(x - 700 - y / 9) < 1.5 && y > 100 && y < 600;
const speck = (x: number, y: number) => Math.hypot(x - 800, y - 400) < 5.5;

test.each([
	["a scratch down to the yellowed paper", line, 240, 1],
	["a speck of dust", speck, 240, 1],
	["a wire as bright as a shirt", line, 185, 0],
	["a white button", speck, 185, 0],
])("%s", (_, isThere, light, share) => {
	// Within 0.05 of all or nothing.
	expect(foundOf(isThere, light)).toBeCloseTo(share, 1);
});
