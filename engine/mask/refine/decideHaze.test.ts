/*
 * Feeds `decideHaze` masks that vary from left to right alone, and looks at single places of a
 * middle row, clamped to 0 to 1.
 */
import { expect, test } from "vitest";
import { decideHaze } from "./decideHaze.ts";
import type { LinearModel } from "./guidedFilter.ts";

const [width, height] = [60, 20];

/** What becomes of a mask that has these shares, from left to right. */
function decided(shareAt: (x: number) => number): number[] {
	// With all colours and their factors 0, the model's last part is the mask itself.
	const none = () => new Float32Array(width * height);
	const rest = none().map((_, at) => shareAt(at % width));
	const colors = { width, height, red: none(), green: none(), blue: none() };
	const model: LinearModel = [none(), none(), none(), rest];
	const row = decideHaze(model, colors)[3].subarray(10 * width, 11 * width);
	return [...row].map((share) => Math.min(1, Math.max(0, share)));
}

test("haze beside an edge goes to the likelier side, soft edges and thin things stay", () => {
	// At 30 the surroundings hardly vary, so steepness reaches its limit: 0.7 * 3 - 1 = 1.1, cut
	// to 1.
	const haze = decided((x) => (x < 20 ? 0 : x < 40 ? 0.7 : 1));
	expect(haze[10]).toBe(0);
	expect(haze[30]).toBe(1);
	const hair = decided((x) => Math.min(1, Math.max(0, (x - 26) / 8)));
	expect(hair[28]).toBeGreaterThan(0.15);
	expect(hair[32]).toBeLessThan(0.85);
	// One place among ones varies little, too. `thinShare` keeps the steepness near 1.4, which
	// gives about 0.78; without it the cable would become 1.
	const cable = decided((x) => (x === 30 ? 0.7 : 1));
	expect(cable[30]).toBeLessThan(0.85);
});
