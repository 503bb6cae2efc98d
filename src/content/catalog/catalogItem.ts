import { fontFile } from "../../backend/storage/fontFile.ts";
import { localizedValueForLocale } from "../../l10n/localizedValue.ts";
import type { MediaItem } from "./contentData.ts";

/** The files that a choice needs: what it is made of, or the picture itself. */
export function itemFiles({
	filePath,
	metadata,
}: MediaItem): readonly string[] {
	return metadata.attachments?.length
		? metadata.attachments.map((path) =>
				path.startsWith("font:") ? fontFile(path.slice(5)) : path,
			)
		: [filePath];
}

/** Some items name what they are instead, such as a voice effect. */
export const isFile = (path: string) => path.includes("/");

/** What projects know a choice by: its first file's name, without folder and ending. */
export function itemId(item: MediaItem): string {
	return catalogId(itemFiles(item)[0] ?? "");
}

export function catalogId(path: string): string {
	return path.slice(path.lastIndexOf("/") + 1).replace(/(?<=.)\..*$/, "");
}

/** The entry that takes the present choice away. */
export function isNoneItem({ filePath, metadata }: MediaItem): boolean {
	return !metadata.attachments?.length && /(^|\/)none$/.test(filePath);
}

/** What projects keep of it: the same in every language. */
export function englishName({ metadata }: MediaItem): string {
	return metadata.name?.en ?? "";
}

export function itemName({ metadata, prompt }: MediaItem): string {
	return localizedValueForLocale(metadata.name ?? prompt ?? {});
}
