import { expect, test } from "vitest";
import { withTitle } from "./withTitle.ts";

test.each([
	["Our weekend in the mountains with friends", "Our weekend"],
	["A day in the life of Anna", "A day"],
	["Lisbon, three days in May", "Lisbon,"],
	["Anna & Leo are getting married", "Anna & Leo"],
	["Ein Wochenende in den Bergen mit Freunden", "Ein Wochenende"],
	["我们在海边度过的美好周末", "我们在"],
])("of “%s”, “%s” is the title", (words, title) => {
	const [first, second, ...more] = withTitle(words, 0.27).split("\n");
	expect([first, ...more]).toEqual([title]);
	expect(`${first} ${second}`.replaceAll(" ", "")).toBe(
		words.replaceAll(" ", ""),
	);
});

test.each([
	"",
	"Summer in Lisbon",
	"I love you so",
	"Our weekend in the\nmountains",
])("“%s” stays as it was typed", (words) => {
	expect(withTitle(words, 0.27)).toBe(words);
});
