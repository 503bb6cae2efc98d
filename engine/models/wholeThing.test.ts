/*
 * Tests the choice among answers on tiny masks drawn as rows of digits, where 9 is a share of 1
 * and 4 is 4/9.
 */
import { expect, test } from "vitest";
import { wholeThing } from "./wholeThing.ts";

const maskOf = (...rows: string[]) => ({
	width: (rows[0] as string).length,
	height: rows.length,
	shares: Float32Array.from(rows.join(""), (sign) => Number(sign) / 9),
});

const patch = maskOf("00000000", "00090000", "00090000", "00000000");
const balloon = maskOf("00999000", "00999000", "00999000", "00000000");
const withSky = maskOf("99999999", "99999999", "64646464", "99999999");

// The first case is close: the balloon is worth 0.91 + 1 + 0.06 * ln(9/32), about 1.83, the patch
// 1.82, and the sky 1.59, as a quarter of it is unsure.
test.each([
	["the whole thing for a part of it", 0.99, 0.91, 0.85, balloon],
	["the part when the whole is a guess", 0.99, 0.2, 0.2, patch],
])("takes %s", (_name, part, whole, all, expected) => {
	const answers = [
		{ mask: patch, score: part },
		{ mask: balloon, score: whole },
		{ mask: withSky, score: all },
	];
	expect(wholeThing(answers)).toEqual(expected);
});

test("prefers what stands out, gives it the ends that were overlooked, and leaves its neighbours", () => {
	const body = maskOf("0999900000", "0999900000", "0999900000");
	const ground = maskOf("9999999999", "9999999999", "9999999999");
	const subject = maskOf("0999900000", "0999990099", "0999900099");
	const answers = [
		{ mask: ground, score: 1 },
		{ mask: body, score: 0.95 },
	];
	// The body wins by 2.60 to 2.57. The one place at its side is an end, as 1 < 0.15 * 12; the
	// four at the right don't touch it.
	expect(wholeThing(answers, subject)).toEqual(
		maskOf("0999900000", "0999990000", "0999900000"),
	);
});
