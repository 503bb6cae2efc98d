import { expect, test } from "vitest";
import { lettersOnAnyGround } from "./lettersOnAnyGround.ts";

const around = 10;
const [width, height] = [220, 70];
const outline = 3;

/** The strokes of "HELLO", 30 pixels high, as boxes: left, top, right, bottom. */
const strokes = [
	...[
		[20, 0, 27, 30],
		[27, 12, 36, 18],
		[36, 0, 43, 30],
	],
	...[
		[56, 0, 63, 30],
		[63, 0, 76, 6],
		[63, 12, 76, 18],
		[63, 24, 76, 30],
	],
	...[
		[90, 0, 97, 30],
		[97, 24, 110, 30],
	],
	...[
		[124, 0, 131, 30],
		[131, 24, 144, 30],
	],
	...[
		[158, 0, 165, 30],
		[165, 0, 180, 6],
		[165, 24, 180, 30],
		[180, 0, 187, 30],
	],
] as [number, number, number, number][];

const isStroke = (x: number, y: number, more = 0) =>
	strokes.some(
		([left, top, right, bottom]) =>
			x >= left - more &&
			x < right + more &&
			y >= top + 20 - more &&
			y < bottom + 20 + more,
	);

type GreyAt = (x: number, y: number) => number;

function paint(greyAt: GreyAt) {
	const data = new Uint8ClampedArray(width * height * 4).fill(255);
	for (let at = 0; at < width * height; at++)
		data.fill(greyAt(at % width, Math.floor(at / width)), at * 4, at * 4 + 3);
	return { width, height, data };
}

/** What is found, after a look whether it covers all of the letters. */
function lettersWithoutTrace(greyAt: GreyAt, more: number) {
	const letters = lettersOnAnyGround(paint(greyAt), around);
	if (!letters) throw new Error("Found no letters");
	const left = letters.filter((covers, at) => {
		const [x, y] = [at % width, Math.floor(at / width)];
		return !covers && isStroke(x, y, more);
	});
	expect(left).toHaveLength(0);
	return letters;
}

/** Uneven, and the same each time. */
const rock = (x: number, y: number) =>
	100 + 25 * Math.sin(x / 9 + y / 5) + ((x * 7919 + y * 104_729) % 31);

test.each<[string, number, GreyAt]>([
	[
		"white letters with a dark outline on rock",
		outline,
		(x, y) =>
			isStroke(x, y) ? 250 : isStroke(x, y, outline) ? 10 : rock(x, y),
	],
	[
		"letters that fade from white to grey on dark rock",
		0,
		(x, y) => (isStroke(x, y) ? 250 - (y - 20) * 3 : rock(x, y) / 3),
	],
	["dark letters on paper", 0, (x, y) => (isStroke(x, y) ? 30 : 235)],
])("covers %s", (_name, more, greyAt) => {
	const letters = lettersWithoutTrace(greyAt, more);
	// Beside and above the letters the ground stays.
	for (const [x, y] of [
		[104, 28],
		[205, 35],
		[110, 12],
	] as const)
		expect(letters[y * width + x]).toBe(0);
});

test("takes a wide outline for a sign's ground, but not over a film", () => {
	const wide = 8;
	const picture = paint((x, y) =>
		isStroke(x, y) ? 250 : isStroke(x, y, wide) ? 10 : rock(x, y),
	);
	expect(lettersOnAnyGround(picture, around)).toBeUndefined();
	const letters = lettersOnAnyGround(picture, around, 2, { liesOver: true });
	const covers = (x: number, y: number) => letters?.[y * width + x];
	expect(covers(23, 35)).toBe(255);
	expect(covers(16, 35)).toBe(255);
	expect(covers(215, 35)).toBe(0);
});

test("takes a wide glow for no sign's ground", () => {
	const rings = [0, 1, 2, 3, 4, 5, 6, 7, 8];
	const glowing = paint((x, y) => {
		const ring = rings.find((ring) => isStroke(x, y, ring));
		if (ring === 0) return 250;
		const glow = ring === undefined ? 0 : 1 - ring / rings.length;
		return glow * 10 + (1 - glow) * rock(x, y);
	});
	const letters = lettersOnAnyGround(glowing, around);
	expect(letters?.[35 * width + 20]).toBe(255);
	expect(letters?.[35 * width + 215]).toBe(0);
});

test("leaves nothing of white letters that are half on snow", () => {
	const greyAt: GreyAt = (x, y) => {
		if (isStroke(x, y, outline)) return isStroke(x, y) ? 255 : 10;
		return x < 80 ? 250 : rock(x, y);
	};
	lettersWithoutTrace(greyAt, outline);
});

test("tells no letters from ground that is like them, nor half of a line", () => {
	const faint = paint((x, y) => rock(x, y) + (isStroke(x, y) ? 12 : 0));
	expect(lettersOnAnyGround(faint, around)).toBeUndefined();
	const half = paint((x, y) => (isStroke(x, y) ? (x < 84 ? 250 : 120) : 110));
	expect(lettersOnAnyGround(half, around)).toBeUndefined();
});

test("tells letters by their colour where they are as light as what is behind", () => {
	const picture = paint((x) => (x < 110 ? 60 : 180));
	for (let at = 0; at < width * height; at++)
		if (isStroke(at % width, Math.floor(at / width)))
			picture.data.set([220, 40, 40], at * 4);
	const letters = lettersOnAnyGround(picture, around);
	const covers = (x: number, y: number) => letters?.[y * width + x];
	expect(covers(23, 35)).toBe(255);
	expect(covers(183, 35)).toBe(255);
	// Inside of the "O" the ground stays.
	expect(covers(172, 35)).toBe(0);
	expect(covers(205, 35)).toBe(0);
});
