import { expect, test } from "vitest";
import type { Place } from "../../mask/parts/areas.ts";
import { outlinedByPieces } from "./outlinedByPieces.ts";

const side = 100;
const size = { width: side, height: side };

/** A man with a gap between arm and body, and a cane that who looks for whole things takes for the wall. */
const isCane = (x: number, y: number) => x >= 71 && x < 74 && y >= 50 && y < 80;
const isGap = (x: number, y: number) => x >= 55 && x < 63 && y >= 50 && y < 70;
const isMan = (x: number, y: number) =>
	x >= 30 && x < 70 && y >= 20 && !isGap(x, y);

const maskOf = (shareAt: (x: number, y: number) => number) => ({
	...size,
	shares: Float32Array.from({ length: side ** 2 }, (_, at) =>
		shareAt(at % side, Math.floor(at / side)),
	),
});

async function whatLiesAt({ x, y }: Place) {
	const place = [x * side, y * side] as const;
	// Where neither matches, the answer is the wall, and that includes the cane: a verdict against
	// the wall would take the cane along if thin parts weren't exempt.
	const isPart = [isMan, isGap].find((isPart) => isPart(...place));
	const isWall = (x: number, y: number) => !isMan(x, y) && !isGap(x, y);
	return [
		{ mask: maskOf((x, y) => Number((isPart ?? isWall)(x, y))), score: 1 },
	];
}

test.each([
	["gives somebody the hair that was overlooked", 50, 22, 0.2, 1],
	["leaves out what is seen past an arm", 59, 60, 0.6, 0],
	["leaves out what hangs on beside somebody", 25, 60, 0.7, 0],
	["keeps a cane that nobody takes for a thing", 72, 65, 0.8, 1],
])("%s", async (_name, x, y, before, after) => {
	const seen = maskOf((x, y) => {
		if (isCane(x, y)) return 0.8;
		if (isGap(x, y)) return 0.6;
		if (isMan(x, y)) return y < 26 ? 0.2 : 0.99;
		return x >= 22 && x < 30 && y > 50 && y < 70 ? 0.7 : 0.01;
	});
	// No things are known beforehand, so the pieces come from the answers alone.
	const { shares } = await outlinedByPieces(seen, size, [], whatLiesAt);
	expect(seen.shares[y * side + x]).toBeCloseTo(before);
	// With no decimals, this accepts a difference below 0.5: it tests which way the place was
	// decided, not how firmly.
	expect(shares[y * side + x]).toBeCloseTo(after, 0);
});
