import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { listShipped, shipped } from "../scripts/shippedFiles.mjs";
import { isNoneItem } from "../src/content/catalog/catalogItem.ts";
import { parseContentData } from "../src/content/catalog/contentData.ts";
import { supportedLocales } from "../src/l10n/locales.ts";
import { songs } from "./music/songs/songs.mjs";

const files = listShipped();
const read = (path: string) =>
	JSON.parse(readFileSync(`${shipped}/${path}`, "utf8"));

/** Fonts and songs have names of their own, which no language changes. */
const titles = new Set(songs.map(({ id }) => `assets/music/${id}.m4a`));
const hasOwnName = (file = "") => file.startsWith("font:") || titles.has(file);

const sections = files
	.filter((path) => path.endsWith("/config.json"))
	.flatMap((path) =>
		parseContentData(path, read(path)).sections.map((section) => ({
			folder: path.split("/").at(-2) as string,
			title: section.metadata.title?.en,
			names: section.mediaItems
				.filter((item) => !isNoneItem(item))
				.filter(({ metadata }) => !hasOwnName(metadata.attachments?.[0]))
				.map(({ metadata }) => metadata.name?.en ?? ""),
		})),
	);

/** What every language has to name, by the folders of the catalogs. */
const offered: Record<string, Record<string, unknown>> = {};
for (const { folder, title = "", names } of sections) {
	offered[folder] ??= {};
	// Sections for a script are called in it.
	for (const name of /[a-z]/i.test(title) ? [title, ...names] : names)
		offered[folder][name] = expect.any(String);
}

const languages = supportedLocales.filter(
	// Any Chinese is simplified Chinese.
	(locale) => locale !== "en" && locale !== "zh",
);

test.each(languages)(
	"%s names all that is offered, and no more",
	(language) => {
		const known = read(`assets/names/${language}.json`);
		expect(known).toEqual(offered);
		// Two tiles side by side must not be called the same.
		for (const { folder, names } of sections) {
			const shown = names.map((name) => known[folder][name]);
			expect(shown).toEqual([...new Set(shown)]);
		}
	},
);
