import { appLocale } from "../../l10n/appLocale.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { isNoneItem } from "./catalogItem.ts";
import { loadCatalogNames, withCatalogName } from "./catalogNames.ts";
import {
	type ContentSection,
	loadContentData,
	type MediaItem,
} from "./contentData.ts";

/** The choices that a panel offers. */
export interface Catalog {
	sections: readonly CatalogSection[];
	/** Whether one may also choose nothing. */
	hasNone: boolean;
}

export type CatalogSection = Pick<ContentSection, "name" | "metadata"> & {
	items: readonly MediaItem[];
};

const read = new Map<string, Promise<Catalog>>();

/**
 * Each file is read once for each language; one that failed is tried again. Without the
 * names of the language, those of the catalog serve until the next time.
 */
export function readCatalog(path: string): Promise<Catalog> {
	const key = `${appLocale.value} ${path}`;
	const known = read.get(key);
	if (known) return known;
	const names = loadCatalogNames(path).catch((error) => {
		logWarning(`The names of ${path} could not be read`, error);
		read.delete(key);
		return {};
	});
	const catalog = Promise.all([loadContentData(path), names]).then(
		([{ sections }, names]) => ({
			hasNone: sections.some((section) => section.mediaItems.some(isNoneItem)),
			sections: sections.map(({ name, metadata, mediaItems }) => ({
				name,
				metadata: {
					...metadata,
					title: withCatalogName(metadata.title, names),
				},
				items: mediaItems
					.filter((item) => !isNoneItem(item))
					.map(({ metadata, ...item }) => ({
						...item,
						metadata: {
							...metadata,
							name: withCatalogName(metadata.name, names),
						},
					})),
			})),
		}),
	);
	read.set(key, catalog);
	catalog.catch(() => read.delete(key));
	return catalog;
}

/** Only the named sections, in the order of the names. */
export function pickSections(
	sections: readonly CatalogSection[],
	names: readonly string[] | undefined,
): readonly CatalogSection[] {
	if (!names) return sections;
	return names.flatMap((name) => sections.filter((one) => one.name === name));
}
