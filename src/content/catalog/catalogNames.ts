import { readJsonFile } from "../../backend/storage/storageFiles.ts";
import { appLanguage, appLocale } from "../../l10n/appLocale.ts";
import { localizedValueForLocale } from "../../l10n/localizedValue.ts";
import type { LocalizedText } from "./contentData.ts";

/** English name → name in the user's language. */
type CatalogNames = Readonly<Record<string, string>>;

/** The file for the user's language; there is none for English. */
export function namesPath(): string {
	const locale = appLocale.value === "zh" ? "zh_Hans" : appLocale.value;
	return `assets/names/${locale}.json`;
}

/**
 * How the user's language calls what a catalog offers. Each language has one file for all
 * catalogs, where the name of the catalog's folder tells what its words are about.
 */
export async function loadCatalogNames(path: string): Promise<CatalogNames> {
	if (appLocale.value === "en") return {};
	const names = (await readJsonFile(namesPath())) as Readonly<
		Record<string, CatalogNames>
	>;
	return names[path.split("/").at(-2) ?? ""] ?? {};
}

/** Adds the user's language to a text that the catalog has in others only. */
export function withCatalogName(
	texts: LocalizedText | undefined,
	names: CatalogNames,
): LocalizedText | undefined {
	const name = texts && names[localizedValueForLocale(texts)];
	return name ? { ...texts, [appLanguage()]: name } : texts;
}
