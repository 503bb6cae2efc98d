import { expect, test } from "vitest";
import { closeHeads } from "./closeHeads.ts";

const picture = { width: 640, height: 360 };
const somebody = (left: number, width: number, height = 1) => ({
	kind: 0,
	likelihood: 0.7,
	area: { left, top: 1 - height, width, height },
});
const face = (x: number, y: number, certainty = 0.9) => ({
	centre: { x, y },
	width: 60,
	height: 60,
	angle: 0,
	certainty,
});

test("somebody up close who looks aside has a head all the same", () => {
	const heads = (...[things, faces = [], maybe = []]: Seen) =>
		closeHeads(things, faces, maybe, picture).map(({ centre, width }) => [
			Math.round(centre.x),
			Math.round(width),
		]);
	// At the picture's side only a part of it is seen.
	expect(heads([somebody(0.9, 0.1)])).toEqual([[720, 288]]);
	expect(heads([somebody(0.25, 0.5)])).toEqual([[320, 320]]);
	// A face is known, or seen from the side; others are far away.
	expect(heads([somebody(0.25, 0.5)], [face(320, 100)])).toEqual([]);
	expect(heads([somebody(0.25, 0.5)], [], [face(300, 90)])).toEqual([
		[300, 60],
	]);
	expect(heads([somebody(0.25, 0.1, 0.5)])).toEqual([]);
});

type Seen = [
	things: Parameters<typeof closeHeads>[0],
	faces?: Parameters<typeof closeHeads>[1],
	maybe?: Parameters<typeof closeHeads>[2],
];
