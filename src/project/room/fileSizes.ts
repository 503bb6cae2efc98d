import {
	listLocalFiles,
	localContentOf,
	localFileInfo,
} from "../../platform/files/localFiles.ts";

/** The sizes of what lies in files, by its names: copies of a file share it. */
function contentsOf(paths: readonly string[]): Map<string, number> {
	const sizes = new Map<string, number>();
	for (const path of paths) {
		const content = localContentOf(path);
		if (content) sizes.set(content, localFileInfo(path)?.size ?? 0);
	}
	return sizes;
}

const sum = (sizes: Iterable<number>) =>
	[...sizes].reduce((all, size) => all + size, 0);

/** How much room the files below a folder take, in bytes. */
export const sizeOfFolder = (folder: string): number =>
	sum(contentsOf(listLocalFiles(folder)).values());

/** How much room there is once some files are gone: what others share with them stays. */
export function roomWithout(files: readonly string[]): number {
	const going = new Set(files);
	const sizes = contentsOf([...going]);
	for (const path of listLocalFiles("")) {
		const content = going.has(path) ? undefined : localContentOf(path);
		if (content) sizes.delete(content);
	}
	return sum(sizes.values());
}
