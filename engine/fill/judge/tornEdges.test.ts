/*
 * Draws a sign before a post and a wall, fills the sign's place, and checks whether `hasTornEdges`
 * sees the post break off there.
 */
import { expect, test } from "vitest";
import { hasTornEdges } from "./tornEdges.ts";

const [width, height] = [200, 240];
const isPost = (x: number) => x >= 90 && x < 112;
/** A sign on a post, before a wall. */
const isSign = (x: number, y: number) =>
	x >= 60 && x < 142 && y >= 60 && y < 130;

/** What a function says of each place, as a picture or a mask. */
const drawn = (lightAt: (x: number, y: number) => number) => {
	const data = new Uint8ClampedArray(4 * width * height).fill(255);
	for (let y = 0, at = 0; y < height; y++)
		for (let x = 0; x < width; x++, at += 4)
			data.fill(lightAt(x, y), at, at + 3);
	return { width, height, data };
};
const covering = (isCovered: (x: number, y: number) => boolean) => ({
	width,
	height,
	alpha: Uint8Array.from({ length: width * height }, (_, at) =>
		isCovered(at % width, Math.floor(at / width)) ? 255 : 0,
	),
});

const wall = (x: number, y: number) => 190 + ((x * 7 + y * 3) % 5);
/**
 * The post is at least 130 levels darker in each colour, a contrast of about 225, so some 36
 * pixels of broken edge together exceed `strikingLength`.
 */
const post = (x: number, y: number) => (isPost(x) ? 60 : wall(x, y));

test.each([
	["a post that ends at the hole is torn", wall, false, true],
	["one that goes on is whole", post, false, false],
	["what stands before the hole ends there anyway", wall, true, false],
] as const)("%s", (_, behind, isBefore, isTorn) => {
	const photo = drawn((x, y) => (isSign(x, y) ? 240 : post(x, y)));
	const filled = drawn((x, y) => (isSign(x, y) ? behind : post)(x, y));
	// This mask covers both edges of the post, at 90 and 112, over the whole height, so they are
	// skipped although the filling is bare wall.
	const others = isBefore ? [covering((x) => x > 80 && x < 120)] : [];
	const found = hasTornEdges(photo, filled, covering(isSign), others);
	expect(found).toBe(isTorn);
});
