import { expect, test } from "vitest";
import { lettersOnPlainGround } from "./lettersOnPlainGround.ts";

const around = 30;
const [width, height] = [260, 110];

type Shape = (x: number, y: number) => boolean;

/** "HILT" in the middle, 30 pixels high. */
const word: Shape = (x, y) =>
	y >= 40 &&
	y < 70 &&
	((x >= 60 && x < 68) ||
		(x >= 60 && x < 88 && y >= 52 && y < 58) ||
		(x >= 80 && x < 88) ||
		(x >= 104 && x < 112) ||
		(x >= 128 && x < 136) ||
		(x >= 128 && x < 150 && y >= 64) ||
		(x >= 166 && x < 196 && y < 46) ||
		(x >= 177 && x < 185));
const frame: Shape = (x, y) =>
	Math.min(x - 20, 239 - x, y - 24, 85 - y) < 0 &&
	Math.min(x - 14, 245 - x, y - 18, 91 - y) >= 0;
const outside: Shape = (x, y) => Math.min(x - 14, 245 - x, y - 18, 91 - y) < 0;
/** Begins below the "T" and goes on beyond the line. */
const underline: Shape = (x, y) =>
	Math.abs(y - 70 - (185 - x) / 24) < 4 && x > 40 && x < 186;
const uneven = (x: number, y: number) => (x * 7919 + y * 104_729) % 31;

function look(isDark: Shape, ground: (x: number, y: number) => number) {
	const data = new Uint8ClampedArray(width * height * 4).fill(255);
	for (let at = 0; at < width * height; at++) {
		const [x, y] = [at % width, Math.floor(at / width)];
		const grey = isDark(x, y)
			? 40
			: outside(x, y)
				? 3 * uneven(x, y)
				: ground(x, y);
		data.fill(grey, at * 4, at * 4 + 3);
	}
	return lettersOnPlainGround({ width, height, data }, around);
}

const paper = (x: number) => 230 - x / 10;

test.each<[string, Shape, Shape]>([
	["on a sign with a frame", word, frame],
	[
		"with a stroke beyond the line",
		(x, y) => word(x, y) || underline(x, y),
		() => false,
	],
	[
		"of which one hangs on the frame",
		(x, y) => word(x, y) || (x >= 104 && x < 112 && y > 20 && y < 41),
		frame,
	],
])("covers letters %s, and not what is around them", (_, letters, others) => {
	const found = look((x, y) => letters(x, y) || others(x, y), paper);
	if (!found) throw new Error("Found no letters");
	const wrong = found.filter((covers, at) => {
		const [x, y] = [at % width, Math.floor(at / width)];
		if (y > 30 && letters(x, y)) return !covers;
		return (
			covers && (frame(x, y) || outside(x, y) || (y > 45 && y < 60 && x > 205))
		);
	});
	expect(wrong).toHaveLength(0);
	// The ground between them stays.
	expect(found[45 * width + 158]).toBe(0);
});

test("covers a glow around letters as far as it is seen", () => {
	const glowAt = (x: number, y: number) => {
		let nearest = 30;
		for (let to = 60; to < 196; to++)
			for (let row = 40; row < 70; row++)
				if (word(to, row))
					nearest = Math.min(nearest, Math.hypot(to - x, row - y));
		return 70 * Math.exp(-((nearest / 6) ** 2));
	};
	const glows = Float32Array.from({ length: width * height }, (_, at) =>
		glowAt(at % width, Math.floor(at / width)),
	);
	const found = look(word, (x, y) => 170 + (glows[y * width + x] as number));
	const left = glows.filter((glow, at) => glow > 3 && !found?.[at]);
	expect(left).toHaveLength(0);
	expect(found?.[20 * width + 20]).toBe(0);
});

test("leaves letters on uneven ground, and a plate without any, to others", () => {
	expect(look(word, (x, y) => 100 + 4 * uneven(x, y))).toBeUndefined();
	expect(look(() => false, paper)).toBeUndefined();
});
