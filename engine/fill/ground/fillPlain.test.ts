import { expect, test } from "vitest";
import { fillPlain } from "./fillPlain.ts";

const [width, height] = [120, 60];
type Grey = (x: number, y: number) => number;

/** Fills a cross that lies on a sign, and tells how wrong that is at most, if it is filled. */
function errorOf(ground: Grey, letter = 20): number | undefined {
	const data = new Uint8ClampedArray(width * height * 4).fill(255);
	const hole = new Uint8Array(width * height);
	for (let at = 0; at < hole.length; at++) {
		const [x, y] = [at % width, Math.floor(at / width)];
		const isIn = (more: number) =>
			(Math.abs(x - 60) < 4 + more && Math.abs(y - 30) < 18 + more) ||
			(Math.abs(x - 60) < 18 + more && Math.abs(y - 30) < 4 + more);
		data.fill(isIn(0) ? letter : ground(x, y), at * 4, at * 4 + 3);
		hole[at] = Number(isIn(3));
	}
	const missing = hole.slice();
	fillPlain({ width, height, data }, missing);
	if (missing.includes(1)) return undefined;
	const errors = [...hole.keys()].map((at) =>
		hole[at]
			? Math.abs(
					(data[at * 4] as number) - ground(at % width, Math.floor(at / width)),
				)
			: 0,
	);
	return Math.max(...errors);
}

test("a letter on a sign becomes the sign, also in the light and beside the frame", () => {
	expect(errorOf((x) => 200 + x / 4)).toBeLessThan(6);
	expect(errorOf((_, y) => (y < 9 ? 20 : 210))).toBeLessThan(6);
});

test("letters between two grounds are left to what can tell them", () => {
	expect(errorOf((x) => (x < 60 ? 90 : 210))).toBeUndefined();
	// The second one differs more from the first than the letters do.
	expect(errorOf((x) => (x < 66 ? 180 : 40), 255)).toBeUndefined();
});
