/*
 * Paints a wall with a striped blind to its right, puts a given filling into a rectangle of it,
 * and runs keepWallWhole, which changes the pixels in place. The tests read single pixels back and
 * compare them with the wall, the blind or the filling.
 */
import { expect, test } from "vitest";
import { keepWallWhole } from "./keepWallWhole.ts";

const [width, height] = [240, 200];
const isMissing = (x: number, y: number) =>
	x >= 80 && x < 150 && y >= 50 && y < 130;
const wall = (x: number, y: number) => 150 + x / 12 + ((x * 7 + y * 5) % 3);
const blind = (x: number) => (x % 8 < 4 ? 130 : 175);

/** A wall with a blind beside it, after a picture went from the wall; `filled` tells what came there. */
function lightsAfter(
	blindFrom: number,
	filled: (x: number, y: number) => number,
) {
	const data = new Uint8ClampedArray(width * height * 4);
	const hole = new Uint8Array(width * height);
	for (let y = 0, at = 0; y < height; y++)
		for (let x = 0; x < width; x++, at++) {
			const around = x < blindFrom ? wall(x, y) : blind(x);
			const light = isMissing(x, y) ? filled(x, y) : around;
			data.set([light, light, light, 255], at * 4);
			hole[at] = Number(isMissing(x, y));
		}
	keepWallWhole({ width, height, data }, hole);
	return (x: number, y: number) => data[(y * width + x) * 4] as number;
}

/** By how much a row differs most from the wall. */
const strangeness = (lightAt: (x: number, y: number) => number, to: number) => {
	let most = 0;
	for (let x = 80; x < to; x++)
		most = Math.max(most, Math.abs(lightAt(x, 90) - wall(x, 90)));
	return most;
};

test("takes a blind off the wall into which it has grown", () => {
	// The real blind begins at 165, beyond the few pixels looked at around the hole, so wall is
	// seen on all sides and the stripes count as grown in.
	const grown = (x: number, y: number) => (x > 110 ? blind(x) : wall(x, y));
	expect(strangeness(lightsAfter(165, grown), 150)).toBeLessThan(12);
});

test("lets the blind go on where the wall ends behind what went", () => {
	// Here the blind begins at 135, inside the hole, so its right side shows stripes and the
	// filling must stay.
	const grown = (x: number, y: number) => (x > 135 ? blind(x) : wall(x, y));
	expect(lightsAfter(135, grown)(146, 90)).toBe(blind(146));
});

test("leaves a filling as it is that is like the wall", () => {
	const other = (x: number, y: number) => wall(x, y) + 3;
	// The clamped array stores whole numbers, so the expected value is rounded too.
	expect(lightsAfter(165, other)(120, 90)).toBe(Math.round(other(120, 90)));
});
