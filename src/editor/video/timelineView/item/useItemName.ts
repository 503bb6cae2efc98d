import { useEffect, useState } from "react";
import {
	catalogId,
	itemId,
	itemName,
} from "../../../../content/catalog/catalogItem.ts";
import { readCatalog } from "../../../../content/catalog/readCatalog.ts";
import { stickerFolder } from "../../../../content/stickers/findStickers.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import type { TrackName } from "../../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { plainName } from "../../tools/plainName.ts";
import { kindOf, type Selection } from "../../tools/selection.ts";
import { trackCatalogs } from "../../trackCatalogs.ts";

const catalogs: Partial<Record<TrackName, string>> = {
	...trackCatalogs,
	textClips: `${stickerFolder}/config.json`,
};

const kinds: Readonly<Record<Selection, () => string>> = {
	nothing: () => "",
	video: () => appStrings.video,
	photo: () => appStrings.photo,
	videoOverlay: () => appStrings.video,
	photoOverlay: () => appStrings.photo,
	audio: () => appStrings.audio,
	text: () => appStrings.text,
	sticker: () => appStrings.stickers,
	effect: () => appStrings.effects,
	filter: () => appStrings.filters,
};

/** What people know an item by, or what it is where nobody has named it. */
export function useSpokenName(item: TimelineItem, track: TrackName): string {
	return useItemName(item, track) || kinds[kindOf(item, track)]();
}

/** What people know an item by. Its label, which projects keep, is in English. */
export function useItemName(item: TimelineItem, track: TrackName): string {
	const { label, effectFilePath, audioFilePath, stickerAssetPath } = item;
	const catalog = catalogs[track];
	const file = effectFilePath ?? audioFilePath ?? stickerAssetPath;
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
	// The label of a sticker is its file's name.
	return plainName(item) ?? name ?? (stickerAssetPath ? "" : label);
}
