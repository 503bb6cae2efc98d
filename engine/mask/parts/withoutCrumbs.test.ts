/*
 * Masks are drawn as rows of digits, ninths of a full share, and each result is compared with a
 * second drawing.
 */
import { expect, test } from "vitest";
import { withoutCrumbs } from "./withoutCrumbs.ts";
import { withoutHoles } from "./withoutHoles.ts";

const maskOf = (...rows: string[]) => ({
	width: (rows[0] as string).length,
	height: rows.length,
	shares: Float32Array.from(rows.join(""), (sign) => Number(sign) / 9),
});

test("keeps large pieces whole and drops what lies apart from them", () => {
	// The largest piece has 9 places, so a piece needs 0.15 * 9 = 1.35: lone nines go, the six at
	// the corner stay. The 2 is 0.22, below 0.25, and belongs to no piece.
	const mask = maskOf(
		"0099900000",
		"0099920009",
		"0099900000",
		"0000000333",
		"9000000393",
	);
	expect(withoutCrumbs(mask)).toEqual(
		maskOf(
			"0099900000",
			"0099900000",
			"0099900000",
			"0000000333",
			"0000000393",
		),
	);
	// Without pieces the limit is 0, and no share is below it.
	const empty = maskOf("00", "00");
	expect(withoutCrumbs(empty)).toEqual(empty);
});

test("closes holes that are none, and leaves gaps and whatever reaches the edge", () => {
	const mask = maskOf("099999990", "090990990", "093990990", "099999090");
	// The left hole is covered here and gets closed, the right one is not. The gap in the last row
	// is covered too, but touches the edge.
	const { shares } = maskOf("099999990", "099990990", "099990990", "099999990");
	expect(withoutHoles(mask, shares)).toEqual(
		maskOf("099999990", "099990990", "099990990", "099999090"),
	);
});
