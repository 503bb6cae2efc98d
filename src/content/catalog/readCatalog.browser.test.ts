import { afterEach, beforeAll, expect, test } from "vitest";
import { setAppLocale } from "../../l10n/appLocale.ts";
import { localizedValueForLocale } from "../../l10n/localizedValue.ts";
import {
	loadLocalFiles,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { itemName } from "./catalogItem.ts";
import { readCatalog } from "./readCatalog.ts";

const path = "tmp/filters/config.json";

beforeAll(async () => {
	await loadLocalFiles();
	const names = [
		"Lantern",
		{ en: "Coast", de: "Ufer" },
		{ en: "Coast", fr: "Rivage" },
		"Nobody’s look",
	];
	const data = Object.fromEntries(
		names.map((name, at) => [`${at}.webp`, { name }]),
	);
	const night = { metadata: { title: "Night" }, data };
	await writeLocalFile(path, JSON.stringify({ night }));
});

afterEach(() => setAppLocale("en"));

test.each([
	["de", "Nacht", "Laterne", "Ufer", "Küste", "Nobody’s look"],
	["en", "Night", "Lantern", "Coast", "Coast", "Nobody’s look"],
] as const)(
	"in %s, a catalog's own words come first, then ours, then English",
	async (locale, ...names) => {
		await setAppLocale(locale);
		const { sections } = await readCatalog(path);
		const shown = sections.flatMap(({ metadata, items }) => [
			localizedValueForLocale(metadata.title ?? {}),
			...items.map(itemName),
		]);
		expect(shown).toEqual(names);
	},
);
