/*
 * Builds lines as lists of pixel places and checks which sets of them isCracked takes for cracks,
 * with the same likelihood at every pixel.
 */
import { expect, test } from "vitest";
import { isCracked } from "./isCracked.ts";

const size = { width: 600, height: 400 };

/** Lines down a print that lie so far aside in each of their rows. */
const linesOf = (count: number, asideAt: (y: number) => number) =>
	Array.from({ length: count }, (_, line) =>
		Array.from({ length: 240 }, (_, at) => {
			// Two neighbouring pixels in each of 120 rows.
			const y = 60 + (at >> 1);
			const x = 100 + 150 * line + y / 4 + asideAt(y) + (at % 2);
			return y * size.width + Math.round(x);
		}),
	);

const jag = (y: number) => [0, 2, -1, 3, 1, -2, 2, -3, 0, 1, -2][y % 11] ?? 0;

// Wires and whiskers get a higher share than the cracks, and the seam has the cracks' own jags:
// neither likelihood nor shape may suffice alone.
test.each([
	["cracks", 2, jag, 0.8, true],
	["wires", 2, () => 0, 0.9, false],
	["whiskers", 3, (y: number) => (y - 120) ** 2 / 300, 0.9, false],
	["a single seam", 1, jag, 0.8, false],
	["branches that hardly look like damage", 3, jag, 0.6, false],
])("knows a cracked print: %s", (_name, count, asideAt, share, is) => {
	const shares = new Float32Array(size.width * size.height).fill(share);
	expect(isCracked(linesOf(count, asideAt), shares, size)).toBe(is);
});
