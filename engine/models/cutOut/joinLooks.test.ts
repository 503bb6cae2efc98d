/*
 * Pins down when a leg survives the joining of two looks, on a synthetic body of share 0.99 above
 * a leg whose width and two shares change by case. Body and empty background are read as well, so
 * a rule that lifts or lowers everything fails.
 */
import { expect, test } from "vitest";
import { joinLooks } from "./joinLooks.ts";

const side = 40;

/** A look at a body with a leg below it, which is `leg` wide and seen so well. */
function lookAt(leg: number, share: number) {
	const shares = new Float32Array(side * side);
	for (let y = 0; y < side; y++)
		if (y < 20) shares.fill(0.99, y * side + 5, y * side + 35);
		else shares.fill(share, y * side + 18, y * side + 18 + leg);
	return { width: side, height: side, shares };
}

// With 0.3 and 0.1 the larger share passes 0.2 and the smaller 0.05, so a thin leg rises to at
// least 0.75; 0.01 fails the second limit, and 0.1 twice fails the first.
test.each([
	["a thin leg that one look has half overlooked", 3, 0.3, 0.1, true],
	["no thin gap that only one took for a part", 3, 0.3, 0.01, false],
	["no thin leg that neither has seen", 3, 0.1, 0.1, false],
	["no broad shadow that one look took for a leg", 14, 0.6, 0.05, false],
	["a broad leg of which one look is sure", 14, 0.99, 0.4, true],
])("joins two looks to %s", (_name, leg, one, other, isThere) => {
	const { shares } = joinLooks(lookAt(leg, one), lookAt(leg, other));
	const inLeg = shares[30 * side + 18 + (leg >> 1)] as number;
	expect(inLeg > 0.5).toBe(isThere);
	expect(shares[10 * side + 20]).toBeGreaterThan(0.9);
	expect(shares[30 * side + 3]).toBeLessThan(0.1);
});
