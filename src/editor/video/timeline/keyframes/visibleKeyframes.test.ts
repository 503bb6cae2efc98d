/*
 * Checks that overlapping items hide keyframes by lane.
 */
import { expect, test } from "vitest";
import { item } from "../timelineFixtures.ts";
import { visibleKeyframeTimes } from "./visibleKeyframes.ts";

test("an item of a higher lane hides the keyframes beneath it, from its start up to its end", () => {
	const keyframeTimes = [0, 1, 2, 3];
	const lower = item("lower", 10, 4, { keyframeTimes });
	// Covers 11 up to 13 s, so the lower item's keyframes at 11 and 12 are hidden, while the one
	// at exactly 13 shows.
	const upper = item("upper", 11, 2, { keyframeTimes, rowIndex: 1 });
	expect(visibleKeyframeTimes(lower, [lower, upper])).toEqual([0, 3]);
	expect(visibleKeyframeTimes(upper, [lower, upper])).toEqual(keyframeTimes);
});
