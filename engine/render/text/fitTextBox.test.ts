import { expect, test } from "vitest";
import { fitTextBox, wrapWords } from "./fitTextBox.ts";

/** Every letter is half as wide as it is high. */
const measure = (words: string) => words.length / 2;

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
		"a word that never fits stays small",
		"abcdefghij",
		{ width: 4, height: 99 },
		1,
	],
])("%s", (_, text, box, size) => {
	expect(fitTextBox(text, box, measure)).toBeCloseTo(size, 1);
});

test("lines are filled one after the other", () => {
	expect(wrapWords("one two three\nfour", 4, measure)).toEqual([
		"one two",
		"three",
		"four",
	]);
});
