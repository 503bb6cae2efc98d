import { useEffect, useState } from "react";
import {
	catalogId,
	itemId,
	itemName,
} from "../../../content/catalog/catalogItem.ts";
import { readCatalog } from "../../../content/catalog/readCatalog.ts";
import type { TrackName } from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { plainName } from "../tools/plainName.ts";
import { trackCatalogs } from "../trackCatalogs.ts";

const catalogs: Partial<Record<TrackName, string>> = trackCatalogs;

/** What people know an item by. Its label, which projects keep, is in English. */
export function useItemName(item: TimelineItem, track: TrackName): string {
	const { label, effectFilePath, audioFilePath } = item;
	const catalog = catalogs[track];
	const file = effectFilePath ?? audioFilePath;
	const [name, setName] = useState<string>();
	useEffect(() => {
		let isWanted = true;
		const find = async (catalog: string, file: string) => {
			const { sections } = await readCatalog(catalog);
			const choice = sections
				.flatMap(({ items }) => items)
				.find((choice) => itemId(choice) === catalogId(file));
			if (isWanted) setName(choice && itemName(choice));
		};
		// Without the catalog, the label serves.
		if (catalog && file) find(catalog, file).catch(() => {});
		return () => {
			isWanted = false;
		};
	}, [catalog, file]);
	return plainName(item) ?? name ?? label;
}
