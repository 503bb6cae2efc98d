/*
 * Checks that seenEitherWay keeps the way with the most seconds whole, whichever comes first, and
 * adds from the other way only trails that are not there yet.
 */
import { expect, test } from "vitest";
import type { FaceTrail } from "../filmFaces/faceTrails.ts";
import { seenEitherWay } from "./turnedPictures.ts";

const trail = (
	cx: number,
	from: number,
	to: number,
	after?: number[],
): FaceTrail => ({
	places: [
		[from, cx, 0.5, 0.1, 0.1],
		[to, cx, 0.5, 0.1, 0.1],
	],
	seenSec: [from, to],
	after,
});

test("who is found upright and lying is there once, and who is found one way only stays", () => {
	const upright = [trail(0.2, 0, 5), trail(0.5, 0, 5)];
	const lying = [
		trail(0.21, 1, 3),
		trail(0.8, 0, 1),
		trail(0.5, 4, 5, [0]),
		trail(0.8, 2, 3, [0, 1]),
	];
	// Index 1 becomes 2, behind both upright trails; index 0 goes, since that trail was left out.
	const all = [...upright, trail(0.8, 0, 1), trail(0.8, 2, 3, [2])];
	expect(seenEitherWay([upright, lying])).toEqual(all);
	expect(seenEitherWay([lying, upright])).toEqual(all);
	expect(seenEitherWay([lying])).toEqual(lying);
});
