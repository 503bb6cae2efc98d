import { expect, test } from "vitest";
import { likelySkyAboveGround } from "./likelySkyAboveGround.ts";

const side = 20;

/** A sky with a cloud that may be none, and surf that may be sky; below it lies `bottom`. */
function look(bottom: number) {
	const shares = new Float32Array(side ** 2).fill(0.95);
	const fill = (from: number, to: number, share: number) =>
		shares.fill(share, from * side, to * side);
	fill(4, 5, 0.4);
	fill(10, 12, 0.05);
	fill(12, 14, 0.4);
	fill(14, side, bottom);
	const seen = likelySkyAboveGround({ width: side, height: side, shares });
	return { cloud: seen.shares[4 * side], surf: seen.shares[12 * side] };
}

test("what may be sky is one above the horizon, and all around a balloon", () => {
	const beach = look(0.01);
	expect(beach.cloud).toBeGreaterThan(0.8);
	expect(beach.surf).toBeCloseTo(0.4);
	expect(look(0.5).surf).toBeGreaterThan(0.8);
});
