import { expect, test } from "vitest";
import { poorSides } from "./poorSides.ts";

type Light = (x: number, y: number) => number;

const grain = (x: number, y: number) => ((x * 7 + y * 13 + x * y) % 11) - 5;
const sky: Light = (x, y) => 150 + y / 4 + grain(x, y) / 5;
const sand: Light = (x, y) => 140 + grain(x, y) * 3;
const boards: Light = (x, y) => (x % 20 < 3 ? 60 : 190) + grain(x, y) / 2;
/** What becomes of boards when thin slices of them are copied. */
const comb: Light = (x, y) => (((x >> 2) + (y >> 3)) % 3 ? 170 : 70);

const [width, photo, margin] = [200, 150, 50];

test.each([
	["a sky goes on", sky, sky, false],
	["sand goes on", sand, sand, false],
	["boards end in a comb", boards, comb, true],
	["sand ends in a smear", sand, () => 90, true],
] as const)("%s", (_, shown, madeUp, isPoor) => {
	const height = photo + margin;
	const data = new Uint8ClampedArray(width * height * 4);
	for (let y = 0; y < height; y++)
		for (let x = 0; x < width; x++) {
			const light = (y < margin ? madeUp : shown)(x, y);
			data.set([light, light, light, 255], (y * width + x) * 4);
		}
	const margins = { top: margin, right: 0, bottom: 0, left: 0 };
	expect(poorSides({ width, height, data }, margins)).toEqual({
		top: isPoor,
		right: false,
		bottom: false,
		left: false,
	});
});
