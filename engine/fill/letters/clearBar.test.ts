/*
 * Checks that a half-clear bar under letters is found to the pixel and can be lifted, and that
 * other pictures yield none. Ground is mixed with black or white inside a known box, with white
 * stripes as letters, and both the box found and the ground brought back are compared with what
 * was painted.
 */
import { expect, test } from "vitest";
import { clearBarUnder, liftVeil, Pairs, pairsAround } from "./clearBar.ts";

const [width, height] = [240, 120];
const line = { left: 60, top: 60, right: 180, bottom: 76 };
const letters = new Uint8Array(width * height);
for (let y = line.top; y < line.bottom; y++)
	for (let x = line.left; x < line.right; x += 8)
		letters.fill(1, y * width + x, y * width + x + 3);

type ColorAt = (x: number, y: number) => readonly number[];

/** Grass below a wall, uneven, and the same each time. */
const ground: ColorAt = (x, y) => {
	const light = 20 * Math.sin(x / 13 + y / 7) + ((x * 7919 + y * 104_729) % 17);
	// Colours change at row 64, between the bars' tops and bottoms: upper edges cross wall, lower
	// ones grass.
	return y < 64 ? [150 + light, 90 + light, 70] : [60, 130 + light, 50 + light];
};

function paint(colorAt: ColorAt) {
	const data = new Uint8ClampedArray(width * height * 4).fill(255);
	for (let at = 0; at < width * height; at++)
		data.set(
			letters[at]
				? [255, 255, 255]
				: colorAt(at % width, Math.floor(at / width)),
			at * 4,
		);
	return { width, height, data };
}

test.each([
	["dark", 0, { left: 52, top: 52, right: 188, bottom: 86 }],
	["light", 255, { left: 52, top: 52, right: 188, bottom: 86 }],
	["wide", 0, { left: 0, top: 50, right: width, bottom: 88 }],
])("shows what is behind a %s bar", (_name, shade, bar) => {
	const picture = paint((x, y) => {
		const isBar =
			x >= bar.left && x < bar.right && y >= bar.top && y < bar.bottom;
		// Inside the bar 100 becomes 45 under black and 185.25 under white.
		return ground(x, y).map((v) => (isBar ? 0.45 * v + 0.55 * shade : v));
	});
	expect(clearBarUnder(picture, letters, line)).toEqual(bar);
	const pairs = new Pairs().learn(pairsAround(picture, letters, bar));
	// This overwrites the picture, so the pairs must be taken before it.
	liftVeil(picture, bar, pairs.veil());
	let [difference, count] = [0, 0];
	for (let at = 0; at < width * height; at++) {
		if (letters[at]) continue;
		const [, green = 0] = ground(at % width, Math.floor(at / width));
		difference += Math.abs(green - (picture.data[at * 4 + 1] as number));
		count++;
	}
	// Dividing by a share near 0.45 also enlarges rounding errors, so an exact match can't be
	// asked for.
	expect(difference / count).toBeLessThan(4);
});

test("takes neither bare ground nor a sign for a bar", () => {
	expect(clearBarUnder(paint(ground), letters, line)).toBeUndefined();
	// One flat colour replaces the ground here, so nothing behind it shows through.
	const sign = paint((x, y) =>
		x > 50 && x < 190 && y > 50 && y < 88 ? [30, 60, 140] : ground(x, y),
	);
	expect(clearBarUnder(sign, letters, line)).toBeUndefined();
});
