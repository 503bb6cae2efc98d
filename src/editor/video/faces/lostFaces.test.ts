import { expect, test } from "vitest";
import type { FaceTrail } from "../../../../engine/models/faces/faceTrails.ts";
import { firstLostSec } from "./lostFaces.ts";

/** A face that goes to `x` and is seen until a moment, after which its place is still hidden for a while. */
const face = (x: number, from: number, seenTo: number, to: number) => ({
	places: [
		[from, 0.5, 0.5, 0.1, 0.2],
		[to, x, 0.5, 0.1, 0.2],
	] as const,
	seenSec: [from, seenTo] as const,
});

test.each<[string, FaceTrail[], number | undefined]>([
	["in the middle of the picture", [face(0.6, 0, 3, 3.25)], 3.25],
	["never: it has left the picture", [face(1.1, 0, 3, 3.25)], undefined],
	["never: the shot ends", [face(0.6, 0, 3, 3.02)], undefined],
	["never: the clip ends", [face(0.6, 0, 8, 8.25)], undefined],
	[
		"never: it is found again there",
		[face(0.5, 0, 3, 3.25), face(0.5, 3.2, 9, 9)],
		undefined,
	],
])("a hidden face may be seen %s", (_, trails, expected) => {
	const chosen = { time: 1, cx: 0.52, cy: 0.5, w: 0.1, h: 0.2 };
	const config = { blurRadius: 50, targetFaces: [chosen] };
	const film = { spans: [[0, 9] as const], trails };
	expect(firstLostSec(film, config, [0, 8])).toBe(expected);
});
