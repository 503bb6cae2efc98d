/*
 * Draws two pieces of a crack with a faint, bent line of lighter pixels in the gap between them.
 * They have to be joined if the second carries on the first across a short gap, and then the way
 * found must follow that line.
 */
import { expect, test } from "vitest";
import { joinCracks } from "./joinCracks.ts";

const [width, height] = [400, 300];

/** A piece of a crack, five pixels wide, from one column to another. */
const piece = (from: number, to: number, rowAt: (x: number) => number) =>
	Array.from({ length: (to - from) * 5 }, (_, at) => {
		const x = from + Math.floor(at / 5);
		return (Math.round(rowAt(x)) - 2 + (at % 5)) * width + x;
	});

// A gap of 140 exceeds a quarter of the longer side, 100 pixels, while 60 stays below it.
test.each([
	["goes on", 60, (x: number) => 120 + x / 5, true],
	["leads elsewhere", 60, (x: number) => 250 - x / 3, false],
	["is too far away", 140, (x: number) => 120 + x / 5, false],
])("joins the pieces of a crack: one that %s", (_, gap, otherRow, is) => {
	const row = (x: number) => 120 + x / 5;
	const lighter = new Float32Array(width * height);
	// Between them, it is hardly seen, and bends.
	const bend = (x: number) => row(x) + 3 * Math.sin((x - 120) / 19);
	for (let x = 120; x < 120 + gap; x++)
		lighter[Math.round(bend(x)) * width + x] = 5;
	const pieces = [piece(20, 120, row), piece(120 + gap, 360, otherRow)];
	const found = joinCracks(pieces, { width, height, lighter });
	expect(found).toHaveLength(is ? 1 : 0);
	const way = new Set(found.flatMap(({ way }) => way));
	for (let x = 125; is && x < 115 + gap; x += 5) {
		// One row more or less is allowed, as the way is rounded to whole pixels.
		const near = [-1, 0, 1].map((by) => Math.round(bend(x) + by) * width + x);
		expect(near.some((at) => way.has(at))).toBe(true);
	}
});
