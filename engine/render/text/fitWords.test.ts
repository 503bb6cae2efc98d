/*
 * Checks how words are broken, sized and centred in an area of 500 by 240, with a designed size of
 * 100 as the upper limit. The made-up measure makes each expected size a plain division.
 */
import { expect, test } from "vitest";
import { fitWords } from "./fitWords.ts";

/** Every letter is half as wide as it is high; a "ไ" reaches twice as high. */
const measure = (words: string) => ({
	width: [...words].length / 2,
	up: words.includes("ไ") ? 1.4 : 0.7,
	down: 0.2,
});

// Twenty letters are 10 wide at size 1, so 500 / 10 gives 50. The tall letters need 0.2 + 1.4 +
// 0.08 between base lines, more than the line height of 1.2.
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
	[
		"words break where their language has no spaces",
		"リスボンの夏の思い出はいつまでも",
		100,
		["リスボンの夏の", "思い出はいつまでも"],
	],
	[
		"what would be tiny goes on in the next line",
		"www.example.com/summer-by-the-sea-2027",
		1000 / 14,
		["www.example.", "com/summer-by-", "the-sea-2027"],
	],
	[
		"so does a sentence without blanks",
		"여름바다에서보낸우리들의가장행복했던하루를영원히기억할게요그리고사랑해",
		240 / 3.3,
		[
			"여름바다에서보낸우리들의",
			"가장행복했던하루를영원히",
			"기억할게요그리고사랑해",
		],
	],
	[
		"tall letters keep their distance",
		"ไ\nไ",
		240 / (2 * 1.4 + 0.2 + 0.28),
		["ไ", "ไ"],
	],
])("%s", (_, words, size, lines) => {
	const fitted = fitWords(
		words,
		{ width: 500, height: 240 },
		{ size: 100, lineHeight: 1.2 },
		measure,
	);
	expect(fitted.lines.map(({ text }) => text)).toEqual(lines);
	expect(fitted.size).toBeCloseTo(size, 6);
	// Places count from the middle of the area, so its edges lie at 120 either way.
	expect(fitted.top).toBeGreaterThan(-120.001);
	expect(fitted.bottom).toBeLessThan(120.001);
});
