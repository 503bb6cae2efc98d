/*
 * Makes one mistake at a time in the shipped store file and checks that the sentence about it
 * names the right place.
 */
import { expect, test } from "vitest";
import { readStoreFile } from "./readStoreFile.ts";
import shipped from "./store.json?raw";

/**
 * A replacement that finds nothing would return the file unchanged, so the text is looked for
 * first. Just its first occurrence is replaced.
 */
const changed = (before: string, after: string): string => {
	expect(shipped).toContain(before);
	return shipped.replace(before, after);
};

test("the file that is shipped has no mistake", () => {
	expect(readStoreFile(shipped)).toMatchObject({ isOpen: true });
});

test.each([
	[
		changed('"price": 9.99,', '"price": "9.99",'),
		'line 7: "plans › tk_1m_ft › price" is wrong',
	],
	[
		changed('"price": 9.99,', '"price": 0,'),
		'line 7: "plans › tk_1m_ft › price" is wrong',
	],
	[
		changed('"price": 9.99,', ""),
		'line 5: "plans › tk_1m_ft › price" is wrong',
	],
	[
		changed('"credits": 260,', '"credit": 260,'),
		'line 8: "plans › tk_1m_ft › credit" is not known',
	],
	[
		changed('"every": "month"', '"every": "day"'),
		'line 6: "plans › tk_1m_ft › every" is wrong',
	],
	[
		changed('"USD"', '"dollars"'),
		'line 3: "currency" is wrong: must be like "USD"',
	],
	[
		changed('"marked": "Trovisk_c_2"', '"marked": "tk_1y_ft"'),
		"is not among the paywall's products",
	],
	[
		changed('["tk_1y_ft"]', '["tk_2y"]'),
		'names "tk_2y", which is not for sale',
	],
	[changed('"plc_default"', '"plc_other"'), 'needs "plc_default"'],
	[changed('"Trovisk_c_1": {', '"tk_1m_ft": {'), "is the name of a plan, too"],
	[changed('"tools": {', '"tools": '), "this is no JSON from here on"],
	[changed('"jobs": {}', '"jobs": { "/image/none": 1 }'), "/image/none"],
	["[]", "line 1"],
	["", "line 1"],
])("a mistake is named with its place: %#", (text, sentence) => {
	// One slip can bring several sentences: "credit" is unknown, and "credits" is missing. The
	// expected one has to be among them.
	const mistakes = readStoreFile(text);
	expect(mistakes).toContainEqual(expect.stringContaining(sentence));
});
