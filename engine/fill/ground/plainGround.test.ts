/*
 * Runs `plainGround` on pictures of 120 by 120 pixels with a round hole of radius 30, and checks
 * which patterns around the hole count as a plain ground.
 */
import { expect, test } from "vitest";
import { plainGround } from "./plainGround.ts";

const side = 120;
const white = [252, 252, 252];

/** A hole in the middle of a picture, or wherever it is. */
function around(
	colorAt: (x: number, y: number) => readonly number[],
	middle = 60,
) {
	const data = new Uint8ClampedArray(side * side * 4);
	const hole = new Uint8Array(side * side);
	for (let at = 0; at < hole.length; at++) {
		const [x, y] = [at % side, Math.floor(at / side)];
		data.set([...colorAt(x, y), 255], at * 4);
		if (Math.hypot(x - 60, y - middle) < 30) hole[at] = 1;
	}
	return plainGround({ width: side, height: side, data }, hole);
}

/** Many things of many colours, with little between them. */
const thing = (x: number, y: number) => [200, 40 + ((x * 3 + y * 5) % 90), 20];

test("sees the plain ground between things that lie all around", () => {
	const color = around((x, y) =>
		x % 20 < 7 || y % 20 < 4 ? white : thing(x, y),
	);
	// The white places all have the same value, so their mean is exactly 252 and needs no
	// tolerance.
	expect(color).toEqual(white);
});

test.each([
	[
		"a sky above a field",
		(x: number, y: number) => (y < 60 ? white : thing(x, y)),
	],
	[
		"a rough ground",
		(x: number, y: number) => [90 + ((x * 7 + y * 11) % 21), 90, 80],
	],
])("takes no %s for it", (_name, colorAt) => {
	expect(around(colorAt)).toBeUndefined();
});

test("takes nothing for it behind what the picture's edge cuts off", () => {
	const color = (x: number) => (x % 20 < 7 ? white : thing(x, 0));
	expect(around(color)).toEqual(white);
	// Straight down from the mean place of the missing pixels nothing is left around the hole, and
	// 0 > 0.005 * 0 is false, so that side fails.
	expect(around(color, 115)).toBeUndefined();
});
