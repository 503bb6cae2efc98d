/*
 * Checks where `captionLines` divides speech, and until when words are shown. `said` makes timed
 * words out of plain text. The first test joins the expected lines into one text and wants them
 * back, from words and times alone; the second compares times.
 */
import { expect, test } from "vitest";
import { captionLines } from "./captionLines.ts";

/** Words of a third of a second each; a bar is a pause of one second. */
function said(text: string) {
	let time = 0;
	return text.split(" ").flatMap((word) => {
		time += word === "|" ? 1 : 0.33;
		if (word === "|") return [];
		// The 0.03 s between words is 0.07 of `pauseSec`, too little for `gapAfter` to count as a
		// break.
		return [{ text: word, startSec: time - 0.33, endSec: time - 0.03 }];
	});
}

test.each([
	["fits one line", ["Well, this is a nice place."]],
	[
		"is a little too long for one, and leaves no word alone",
		["he was not such an ill", "disposed young man"],
	],
	[
		"ends between its words",
		["We went home.", "Nobody was there,", "though the light was on."],
	],
	["has a pause", ["I thought about it |", "and then I came back"]],
	[
		"is one word, far from all others",
		["so I asked her again |", "No. |", "that was what she said"],
	],
	["has no blanks", ["今天 天气 很 好，", "我们 去 海边 走走 吧。"]],
	[
		"is one long word after the other",
		["Donaudampfschifffahrtsgesellschaft", "Rindfleischetikettierungsgesetz"],
	],
])("speech that %s", (_, lines) => {
	const segments = captionLines(said(lines.join(" ")));
	const ids = [...new Set(segments.map(({ cueId }) => cueId))];
	const shown = ids.map((id) =>
		segments
			.filter(({ cueId }) => cueId === id)
			.map(({ text }) => text)
			.join(" "),
	);
	// Bars only moved the time on and never became words.
	expect(shown).toEqual(lines.map((line) => line.replace(" |", "")));
});

test("a line stays until the next one, or for a moment when nothing follows", () => {
	const ends = captionLines(said("one two three | four five")).map(
		({ startMs, endMs }) => [startMs, endMs],
	);
	// "three" ends at 960 and lingers 600, as "four" starts only at 1990; "five" goes from 2620 to
	// 3220.
	expect(ends).toEqual([
		...[
			[0, 300],
			[330, 630],
			[660, 1560],
		],
		...[
			[1990, 2290],
			[2320, 3220],
		],
	]);
});
