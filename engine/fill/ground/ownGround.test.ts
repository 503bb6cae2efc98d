/*
 * Draws a pale post on green ground strewn with brown leaves, and checks which pixels around a
 * round hole get marked 2.
 */
import { expect, test } from "vitest";
import { keepToOwnGround } from "./ownGround.ts";

const [width, height] = [160, 120];

test("a post nearby stays out of a hole, and the leaves around it may come in", () => {
	const data = new Uint8ClampedArray(width * height * 4);
	const hole = new Uint8Array(width * height);
	const isPost = (x: number, y: number) => x > 110 && x < 118 && y < 80;
	for (let at = 0; at < hole.length; at++) {
		const [x, y] = [at % width, Math.floor(at / width)];
		const isLeaf = (x * 7 + y * 13) % 29 < 3;
		const color = isPost(x, y)
			? [220, 225, 230]
			: isLeaf
				? [150, 110, 60]
				: [60, 120, 50];
		data.set([...color, 255], at * 4);
		if (Math.hypot(x - 60, y - 60) < 20) hole[at] = 1;
	}
	// Counted before the call, which changes the hole in place.
	const missing = hole.filter((is) => is === 1).length;
	keepToOwnGround({ width, height, data }, hole);
	const marked = [...hole.entries()].flatMap(([at, is]) =>
		is === 2 ? [[at % width, Math.floor(at / width)] as const] : [],
	);
	const onPost = marked.filter(([x, y]) => isPost(x, y));
	// Columns 111 to 117 and 80 rows make 560 pixels, of which at most 13 may stay unmarked.
	expect(onPost.length).toBeGreaterThan(7 * 78);
	// Leaves lie everywhere, so a marked one farther off fails here.
	expect(marked.every(([x]) => Math.abs(x - 114) < 8)).toBe(true);
	expect(hole.filter((is) => is === 1)).toHaveLength(missing);
});
