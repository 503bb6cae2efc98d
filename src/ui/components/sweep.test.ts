import { expect, test } from "vitest";
import { sweepMsAt } from "./sweep.ts";

test.each([
	[0.08, 0],
	[0.5, 1000],
	[0.92, 2000],
	// Held beyond where the line goes by itself.
	[0.01, 0],
	[1, 2000],
])("a line let go at %d is there %d ms after it began", (split, ms) => {
	expect(sweepMsAt(split, 4000)).toBeCloseTo(ms, 0);
});
