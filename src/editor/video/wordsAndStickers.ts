import { shippedAssetsIn } from "../../backend/storage/assetIndex.ts";
import { itemFiles } from "../../content/catalog/catalogItem.ts";
import { readCatalog } from "../../content/catalog/readCatalog.ts";
import { textStyles } from "./tools/text/textCatalogs.ts";

/** What people take for a part of the app, and expect to work everywhere. */
export async function wordsAndStickers(): Promise<string[]> {
	const { sections } = await readCatalog(textStyles);
	const styles = sections.flatMap(({ items }) => items.flatMap(itemFiles));
	return [
		...new Set(styles),
		...[
			"packages/gui_editor_video/assets/text_styles/",
			"packages/gui_editor_video/assets/stickers/",
			"packages/gui_editor/assets/text_overlay/samples/",
			"packages/gui_editor/assets/text_overlay/config.json",
		].flatMap(shippedAssetsIn),
	];
}
