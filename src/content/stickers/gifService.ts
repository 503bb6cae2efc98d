import {
	type Gif,
	type GifKind,
	gifFilePath,
	gifListPath,
} from "../../../protocol/gifs.ts";
import { askAsVisitor } from "../../backend/askAsVisitor.ts";
import {
	storageFileExists,
	writeAppFileBytes,
} from "../../backend/storage/storageFiles.ts";

let isThere: Promise<boolean> | undefined;

/** Whether our server may ask a GIF service; without a connection it is asked again. */
export function hasGifService(): Promise<boolean> {
	isThere ??= askAsVisitor(gifListPath).then(
		({ status }) => status !== 404,
		() => {
			isThere = undefined;
			return false;
		},
	);
	return isThere;
}

/** What is popular now, or what a search finds, page by page. */
export async function listGifs(
	kind: GifKind,
	search: string,
	from = 0,
): Promise<Gif[]> {
	const query = new URLSearchParams({ kind, search, from: String(from) });
	const answer = await askAsVisitor(`${gifListPath}?${query}`);
	if (!answer.ok) throw new Error(`HTTP ${answer.status}`);
	return ((await answer.json()) as { gifs: Gif[] }).gifs;
}

/** Keeps the picture on the device and gives its path; one that is there stays. */
export async function downloadGifSticker({ id }: Gif): Promise<string> {
	// It becomes part of a path.
	if (!/^[\w-]+$/.test(id)) throw new Error("This is no id of a GIF");
	const path = `stickers/giphy/${id}.gif`;
	if (await storageFileExists(path)) return path;
	const answer = await askAsVisitor(gifFilePath(id, "whole"));
	if (!answer.ok) throw new Error(`HTTP ${answer.status}`);
	await writeAppFileBytes(path, await answer.blob());
	return path;
}
