/*
 * Draws thing, leg and strip as letters, so that one picture yields each mask by naming the
 * letters wanted.
 */
import { expect, it } from "vitest";
import { withLooseEnds } from "./withLooseEnds.ts";

const places =
	(...rows: string[]) =>
	(wanted: string) =>
		Float32Array.from(rows.join(""), (place) =>
			wanted.includes(place) ? 1 : 0,
		);

it("gives a thing back its legs, but not what lies along it", () => {
	const seen = places(
		"..............",
		"..ssssssssss..",
		".tttttttttttt.",
		".tttttttttttt.",
		".tttttttttttt.",
		".tttttttttttt.",
		".tttttttttttt.",
		".tttttttttttt.",
		"..l...........",
		"..l...........",
		"..l...........",
	);
	const size = { width: 14, height: 11 };
	// The leg touches along 1 place, and 1 < 7 * 3; the strip along 10, and 100 exceeds 7 * 10,
	// though its size alone would pass.
	expect(withLooseEnds(seen("t"), seen("tls"), size, 0.15)).toEqual(seen("tl"));
});
