import { expect, test } from "vitest";
import { breakEvenly, fitWords } from "./fitWords.ts";

/** Every letter is half as wide as it is high. */
const measure = (words: string) => words.length / 2;

test("words break into lines of like width", () => {
	expect(breakEvenly("one two three four", 2, measure)).toEqual([
		"one two",
		"three four",
	]);
	expect(breakEvenly("unbreakable", 3, measure)).toEqual(["unbreakable"]);
	expect(breakEvenly("a b", 5, measure)).toEqual(["a", "b"]);
});

test.each([
	["short words keep their size", "Hi", 100, ["Hi"]],
	["long words shrink", "abcdefghijabcdefghij", 50, ["abcdefghijabcdefghij"]],
	[
		"more lines are taken where they let the words be larger",
		"abcdefghij abcdefghij",
		100,
		["abcdefghij", "abcdefghij"],
	],
	["the user's own lines stay", "a\nb", 100, ["a", "b"]],
])("%s", (_, words, size, lines) => {
	const fitted = fitWords(
		words,
		{ width: 500, height: 240 },
		{ size: 100, lineHeight: 1.2 },
		measure,
	);
	expect(fitted.lines).toEqual(lines);
	expect(fitted.size).toBeCloseTo(size, 6);
});
