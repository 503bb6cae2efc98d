import { itemId, itemName } from "../../../../content/catalog/catalogItem.ts";
import type { MediaItem } from "../../../../content/catalog/contentData.ts";

/** A look that a tool offers, such as an evening sky. */
export interface Preset {
	/** The name of its tile's file, by which the phone's own engine knows it. */
	id: string;
	/** In the user's language. */
	name: string;
	/** What a model is asked for, in English. */
	prompt: string;
	/** What its tile shows. */
	picture: string;
}

export const presetOf = (item: MediaItem): Preset => ({
	id: itemId(item),
	name: itemName(item),
	prompt: item.prompt?.en ?? "",
	picture: item.filePath,
});
