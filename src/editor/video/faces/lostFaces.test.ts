/*
 * Checks when a blurred face might show uncovered, and when a search may have overlooked people.
 * The first table runs trails through the choice of blurred faces and the bridging of gaps before
 * asking for the first bare moment; the second needs only the trails and a part of the film.
 */
import { expect, test } from "vitest";
import type { FaceTrail } from "../../../../engine/models/filmFaces/faceTrails.ts";
import { firstLostSec, mayMissSome } from "./lostFaces.ts";

/** A face that goes to `x` and is seen until a moment, after which its place is still hidden for a while. */
const face = (x: number, from: number, seenTo: number, to: number) => ({
	places: [
		[from, 0.5, 0.5, 0.1, 0.2],
		[to, x, 0.5, 0.1, 0.2],
	] as const,
	seenSec: [from, seenTo] as const,
});

// In the first row the place outlasts the last sight by 0.25 s, more than the 0.2 s that marks a
// lost face, so the answer is 2.92 + 0.15 = 3.07. With 3.02 after 3 the shot counts as ended.
test.each<[string, FaceTrail[], number | undefined]>([
	["in the middle of the picture", [face(0.6, 0, 2.67, 2.92)], 3.07],
	["never: it has left the picture", [face(1.1, 0, 3, 3.25)], undefined],
	["never: the shot ends", [face(0.6, 0, 3, 3.02)], undefined],
	["never: the clip ends", [face(0.6, 0, 8, 8.25)], undefined],
	[
		"never: it is found again there",
		[face(0.5, 0, 3, 3.25), face(0.5, 3.2, 9, 9)],
		undefined,
	],
	[
		"never: it comes back soon, and is hidden on its way",
		[
			face(0.55, 0, 2.67, 2.92),
			{ ...face(0.5, 3.25, 9, 9), seenSec: [3.5, 9] },
		],
		undefined,
	],
])("a hidden face may be seen %s", (_, trails, expected) => {
	const chosen = { time: 1, cx: 0.52, cy: 0.5, w: 0.1, h: 0.2 };
	const config = { blurRadius: 50, targetFaces: [chosen] };
	const film = { spans: [[0, 9] as const], trails };
	expect(firstLostSec(film, config, [0, 8])).toBe(expected);
});

const standing = (width: number): FaceTrail => ({
	places: [
		[0, 0.5, 0.5, width, width],
		[4, 0.5, 0.5, width, width],
	],
	seenSec: [0, 4],
});

// Six at once make a crowd, and a width under 0.035 counts as tiny.
test.each<[string, FaceTrail[], boolean]>([
	[
		"nobody beside a few who are well seen",
		Array(4).fill(standing(0.1)),
		false,
	],
	["some in a crowd", Array(7).fill(standing(0.1)), true],
	["some where faces are tiny", [standing(0.02)], true],
	[
		"some where heads had to be guessed",
		[{ ...standing(0.1), isHead: true }],
		true,
	],
])("may have missed %s", (_, trails, expected) => {
	const film = { spans: [[0, 9] as const], trails };
	expect(mayMissSome(film, [0, 8])).toBe(expected);
	// The trails end at second 4, so this part has nobody to judge by.
	expect(mayMissSome(film, [5, 8])).toBe(false);
});
