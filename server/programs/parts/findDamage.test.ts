/*
 * Holds findDamage to both sides of its work: scratches and cracks must be marked nearly whole,
 * while thin bright things that belong to the picture stay unmarked. Synthetic prints serve all
 * cases but the last, and the function that draws the damage also tells where marks should be. The
 * last case reads a real photo through ffmpeg, so it needs that program and a working directory
 * from which the fixture's path resolves.
 */
import { execFileSync } from "node:child_process";
import { expect, test } from "vitest";
import { findDamage } from "./findDamage.ts";

const [width, height] = [640, 480];

/** A brown print of a man before a wall, softly lit and grainy, with something thin drawn on it. */
function print(isThere: (x: number, y: number) => boolean, light: number) {
	const data = new Uint8ClampedArray(width * height * 4);
	let dice = 1;
	for (let y = 0, at = 0; y < height; y++)
		for (let x = 0; x < width; x++, at++) {
			// Starts from 1 for each print, so the grain is the same in every run; the product
			// stays below 2 ** 53 and is exact.
			dice = (dice * 16807) % 2147483647;
			const away = Math.hypot(x - 320, (y - 230) * 0.8) - 110;
			// Near 1 inside the oval, near 0 on the wall and a half where "away" is 0, so the
			// outline is soft over some pixels.
			const isMan = 1 / (1 + Math.exp(away / 3));
			const wall = 95 + x / 20;
			const drawn = wall + isMan * (75 - (y - 230) / 5);
			const value = isThere(x, y) ? light : drawn;
			const grain = (dice / 2147483647 - 0.5) * 8;
			data.set(
				[value + grain, value * 0.94 + grain, value * 0.8 + grain],
				at * 4,
			);
			data[at * 4 + 3] = 255;
		}
	return { width, height, data };
}

const scratch = (x: number, y: number) =>
	Math.abs(x - 250 - y / 3 - 30 * Math.sin(y / 90)) < 1.3 && y > 40 && y < 440;

test.each([
	["light", 238],
	["dark", 28],
])("a %s scratch is found all along, and nothing else", async (_, light) => {
	const found = await findDamage(print(scratch, light));
	let [hits, all, beside] = [0, 0, 0];
	for (let y = 0, at = 0; y < height; y++)
		for (let x = 0; x < width; x++, at++) {
			// Pixels up to about 5 beside the scratch count neither as hits nor as strays: marks
			// may be a little wider than the line.
			const isNear = [-4, -2, 0, 2, 4].some((by) => scratch(x + by, y));
			if (scratch(x, y)) {
				all++;
				hits += found[at] as number;
			} else if (!isNear) beside += found[at] as number;
		}
	expect(hits / all).toBeGreaterThan(0.85);
	expect(beside).toBeLessThan(40);
});

test("wide cracks are found as wide as they are", async () => {
	const jag = (at: number) => 4 * Math.sin(at / 9) + 3 * Math.sin(at / 3.7);
	// The half width is 5, give or take 1.4, so a crack measures about 7 to 13 pixels across.
	const isCrack = (x: number, y: number) =>
		Math.abs(y - 190 - x / 12 - jag(x)) < 5 + jag(3 * x) / 5 ||
		Math.abs(x - 90 - y / 9 - jag(y)) < 5 + jag(3 * y) / 5;
	const found = await findDamage(print(isCrack, 225));
	const shareOf = (isThere: (x: number, y: number) => boolean) => {
		const places = [...found.keys()].filter((at) =>
			isThere(at % width, Math.floor(at / width)),
		);
		return places.filter((at) => found[at]).length / places.length;
	};
	expect(shareOf(isCrack)).toBeGreaterThan(0.85);
	// Both cracks stay clear of this corner: the level one above y 257, the upright one left of x
	// 157.
	expect(shareOf((x, y) => y > 290 && x > 180)).toBeLessThan(0.01);
});

test("a bridge at night keeps its lamps, its ropes and the cross on its tower", async () => {
	const bridge = (x: number, y: number) => {
		const rope = 120 + ((x - 320) / 22) ** 2;
		const lamp = Math.hypot((x % 64) - 32, y - rope - 4) < 3;
		const hanger = x % 32 === 0 && y > rope && y < 380;
		const cross =
			(Math.abs(x - 320) < 2 && y > 60 && y < 100) ||
			(Math.abs(y - 74) < 2 && Math.abs(x - 320) < 10);
		return lamp || hanger || cross || Math.abs(y - rope) < 1.2;
	};
	// As light as the light scratch that has to be found, yet not one pixel may be marked.
	const found = await findDamage(print(bridge, 238));
	expect(found.reduce((sum, isThere) => sum + isThere, 0)).toBe(0);
});

test("a crack across a small face doesn't take the eye beside it", async () => {
	const photo = "engine/models/fixtures/astronaut.jpg";
	// Makes the face small, but keeps the longer side at the 1200 pixels that findDamage asks for.
	const smaller = "scale=400:-2,pad=1200:800:300:200:gray";
	const raw = ["-f", "rawvideo", "-pix_fmt", "rgba", "-"];
	// The raw picture takes 3.84 million bytes, more than execFileSync lets through by default,
	// hence the larger buffer.
	const data = Uint8ClampedArray.from(
		execFileSync(
			"ffmpeg",
			["-v", "error", "-i", photo, "-vf", smaller, ...raw],
			{
				maxBuffer: 2 ** 28,
			},
		),
	);
	const size = { width: 1200, height: 800 };
	// At x 493 the nearest crack runs near y 313, some 25 pixels below the eye's box, which ends
	// at 287.
	const isCrack = (x: number, y: number) =>
		[-420, -100, 0, 420].some(
			(by) =>
				Math.abs(y - 300 - by - (x - 480) * 0.6 - 9 * Math.sin(x / 23)) < 2,
		);
	for (let at = 0; at < data.length / 4; at++)
		if (isCrack(at % size.width, Math.floor(at / size.width)))
			data.set([242, 234, 216], at * 4);
	const found = await findDamage({ ...size, data });
	// The eye that no crack touches.
	const eye = [...found.keys()].filter(
		(at) =>
			Math.abs((at % size.width) - 493) < 9 &&
			Math.abs(Math.floor(at / size.width) - 280) < 8,
	);
	expect(eye.some((at) => found[at])).toBe(false);
});
