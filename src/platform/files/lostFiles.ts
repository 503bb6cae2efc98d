import { fileIndex } from "./fileIndex.ts";
import { checkedFolder } from "./filePath.ts";

/** A file that the user has to pick again, with all paths that show it. */
export interface LostFile {
	name: string;
	size: number;
	paths: string[];
}

export function listLostFiles(folder: string): LostFile[] {
	const files = new Map<string, LostFile>();
	for (const entry of fileIndex.lostBelow(checkedFolder(folder))) {
		const { content, arriving: name = "", size, path } = entry;
		const file = files.get(content) ?? { name, size, paths: [] };
		file.paths.push(path);
		files.set(content, file);
	}
	return [...files.values()];
}
