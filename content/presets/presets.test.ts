/*
 * Checks the shipped catalogs, not the preset tables: it reads each `config.json`, leaves out the
 * "None" items and gathers the prompts of all catalogs in one list.
 */
import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { listShipped, shipped } from "../../scripts/shippedFiles.mjs";
import { isNoneItem } from "../../src/content/catalog/catalogItem.ts";
import { parseContentData } from "../../src/content/catalog/contentData.ts";

const catalogs = [
	...["lighting", "skypaint", "glasses", "hair", "beard", "dress", "emotions"],
];

test("each preset has its tile, and its own words for a model", () => {
	const files = new Set(listShipped());
	const wishes = catalogs.flatMap((name) => {
		const path = `packages/gui_editor/assets/${name}/config.json`;
		const json = JSON.parse(readFileSync(`${shipped}/${path}`, "utf8"));
		return parseContentData(path, json)
			.sections.flatMap(({ mediaItems }) => mediaItems)
			.filter((item) => !isNoneItem(item))
			.map(({ filePath, prompt }) => {
				expect(files).toContain(filePath);
				return prompt?.en;
			});
	});
	// A missing prompt comes through as undefined, and a single one would pass the comparison
	// below.
	expect(wishes).not.toContain(undefined);
	// A set keeps only the first of equal prompts, so a repeated one makes the lists differ.
	expect(wishes).toEqual([...new Set(wishes)]);
	expect(wishes.length).toBeGreaterThanOrEqual(60);
});
