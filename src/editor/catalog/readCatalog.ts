import {
	type ContentSection,
	loadContentData,
	type MediaItem,
} from "../../content/catalog/contentData.ts";
import { isNoneItem } from "./catalogItem.ts";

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

/** Each file is read once; one that failed is tried again. */
export function readCatalog(path: string): Promise<Catalog> {
	let catalog = read.get(path);
	if (!catalog) {
		catalog = loadContentData(path).then(({ sections }) => ({
			hasNone: sections.some((section) => section.mediaItems.some(isNoneItem)),
			sections: sections.map(({ name, metadata, mediaItems }) => ({
				name,
				metadata,
				items: mediaItems.filter((item) => !isNoneItem(item)),
			})),
		}));
		read.set(path, catalog);
		catalog.catch(() => read.delete(path));
	}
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
