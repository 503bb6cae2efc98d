/*
 * Checks that short rests at a clip's ends are taken along and that the longest length still
 * holds.
 */
import { expect, test } from "vitest";
import { withShortRests } from "./withShortRests.ts";

// Last row: 0.3 becomes 0, then 5.3 is cut to 0 + 5.
test.each([
	["a few pictures before it", [0.3, 8], 8, undefined, [0, 8]],
	["a few pictures after it", [2, 7.7], 8, undefined, [2, 8]],
	["all of a very short clip", [0.3, 0.6], 0.9, undefined, [0, 0.9]],
	["nothing that is longer", [0.6, 7.4], 8, undefined, [0.6, 7.4]],
	["no more than may be", [0.3, 5.3], 9, 5, [0, 5]],
] as const)("takes along %s", (_name, [from, to], duration, longest, taken) => {
	expect(withShortRests([from, to], duration, longest)).toEqual(taken);
});
