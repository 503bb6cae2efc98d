/*
 * Checks the font size and the lines chosen for a box, with a made-up measure that needs no canvas
 * or fonts.
 */
import { expect, test } from "vitest";
import { fitTextBox } from "./fitTextBox.ts";

/** Every letter is half as wide as it is high. */
const measure = (words: string) => words.length / 2;

// Heights count 1.1 per line: 55 / 1.1 gives 50. The address at 20 has room for ten letters a
// line, takes six lines and fills 6 * 1.1 * 20 = 132.
test.each([
	["one line fills the height", "ab", { width: 500, height: 55 }, 50],
	[
		"one long word fills the width",
		"abcdefghij",
		{ width: 100, height: 500 },
		20,
	],
	[
		"words break to become larger",
		"abcd abcd",
		{ width: 100, height: 110 },
		50,
	],
	["the user's own lines stay", "a\nb\nc", { width: 500, height: 99 }, 30],
	[
		"a box without room still shows something",
		"ab",
		{ width: 90, height: 0 },
		1,
	],
	[
		"an address goes on in the next line rather than being tiny",
		"www.example.com/summer-by-the-sea-2027",
		{ width: 100, height: 132 },
		20,
	],
	[
		"a word that never fits stays small",
		"abcdefghij",
		{ width: 4, height: 99 },
		1,
	],
])("%s", (_, text, box, size) => {
	// The size is found by halving a range, so it comes close but is not exact.
	expect(fitTextBox(text, box, measure).size).toBeCloseTo(size, 1);
});

test("lines are filled one after the other, and run as their paragraph does", () => {
	// At 20, seven letters fill the width and three lines the height.
	const box = { width: 70, height: 66 };
	const { lines } = fitTextBox("one two three\nfour", box, measure);
	expect(lines.map(({ text }) => text)).toEqual(["one two", "three", "four"]);
	const both = fitTextBox("one\nשלום two", { width: 999, height: 99 }, measure);
	expect(both.lines.map((line) => line.isRightToLeft)).toEqual([false, true]);
});
