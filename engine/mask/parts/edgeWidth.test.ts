import { expect, test } from "vitest";
import { edgeWidth } from "./edgeWidth.ts";

const side = 60;

/** Something whose left half ends within so many places, with a shadow beside it. */
function maskWith(edge: number, shadow: number) {
	const shares = new Float32Array(side * side);
	for (let at = 0; at < shares.length; at++) {
		const x = at % side;
		shares[at] = Math.min(1, Math.max(0, 0.5 + (30 - x) / (edge + 1e-3)));
		if (x >= 50 && x < 50 + shadow) shares[at] = 0.3;
	}
	return { width: side, height: side, shares };
}

test.each([
	["a clear edge", 1, 0, 0, 1],
	["a blurred edge", 10, 0, 6, 9],
	["a clear edge beside something doubtful", 1, 8, 8, 9],
])("tells %s", (_name, edge, shadow, least, most) => {
	const width = edgeWidth(maskWith(edge, shadow));
	expect(width).toBeGreaterThanOrEqual(least);
	expect(width).toBeLessThanOrEqual(most);
});
