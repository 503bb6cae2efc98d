/*
 * Shows on masks drawn as digits which pieces are large enough to stay.
 */
import { expect, test } from "vitest";
import { withoutCrumbs } from "./withoutCrumbs.ts";

const maskOf = (...rows: string[]) => ({
	width: (rows[0] as string).length,
	height: rows.length,
	shares: Float32Array.from(rows.join(""), (sign) => Number(sign) / 9),
});

test("keeps large pieces whole and drops what lies apart from them", () => {
	const mask = maskOf(
		"0099900000",
		"0099920009",
		"0099900000",
		"0000000333",
		"9000000393",
	);
	// The largest piece has 9 places, so others need 1.35: the one of 6 stays, single places go,
	// and so does the 2, which is below 0.25.
	expect(withoutCrumbs(mask)).toEqual(
		maskOf(
			"0099900000",
			"0099900000",
			"0099900000",
			"0000000333",
			"0000000393",
		),
	);
	// Without pieces the least size is 0, and nothing is smaller.
	const empty = maskOf("00", "00");
	expect(withoutCrumbs(empty)).toEqual(empty);
});
