import { changeFiles } from "./changeFiles.ts";
import { findOthers } from "./fileContents.ts";
import { RefusedPathError } from "./fileErrors.ts";
import { fileIndex } from "./fileIndex.ts";
import { checkedFolder } from "./filePath.ts";
import { beginWrite } from "./writeOrder.ts";

/** A folder exists while a file lies below it; nobody needs to create one. */
export function localFolderExists(folder: string): boolean {
	return fileIndex.hasFolder(checkedFolder(folder));
}

/** The storage-relative paths of all files below the folder, sorted. */
export function listLocalFiles(folder: string): string[] {
	return fileIndex.below(checkedFolder(folder)).map(({ path }) => path);
}

/** The same without what another open tab has written: it may be working with that. */
export async function listOwnFiles(folder: string): Promise<string[]> {
	const isOthers = await findOthers();
	return fileIndex
		.below(checkedFolder(folder))
		.filter(({ content }) => !isOthers(content))
		.map(({ path }) => path);
}

/** The paths of all folders below the folder, each ending in "/", sorted. */
export function listLocalFolders(folder: string): string[] {
	const base = checkedFolder(folder);
	const folders = new Set<string>();
	for (const { path } of fileIndex.below(base))
		for (
			let end = path.indexOf("/", base.length);
			end >= 0;
			end = path.indexOf("/", end + 1)
		)
			folders.add(path.slice(0, end + 1));
	return [...folders].sort();
}

/** Copies everything below folders into new ones, all or nothing; the bytes are shared. */
export async function copyLocalFolders(
	copies: readonly (readonly [from: string, to: string])[],
): Promise<void> {
	const checked = copies.map(
		([from, to]) => [checkedFolder(from), checkedFolder(to)] as const,
	);
	await changeFiles(
		beginWrite(),
		async (reader) => {
			const edits = checked.map(async ([from, to]) =>
				(await reader.below(from)).map((entry) => ({
					path: to + entry.path.slice(from.length),
					to: entry,
				})),
			);
			return (await Promise.all(edits)).flat();
		},
		checked[0]?.[1],
	);
}

/** Removes the folder with all that is in it, at once. */
export async function deleteLocalFolder(folder: string): Promise<void> {
	const path = checkedFolder(folder);
	// An empty text is a mistake more often than a wish to remove everything.
	if (!path) throw new RefusedPathError(folder);
	await changeFiles(beginWrite(), async (reader) => [
		// The folder itself, so that writes into it that are still running end in vain.
		{ path },
		...(await reader.below(path)).map(({ path }) => ({ path })),
	]);
}

/** Calls `watcher` for each file that comes, changes or goes below the folder. */
export function watchLocalFolder(
	folder: string,
	watcher: (path: string, exists: boolean) => void,
): () => void {
	return fileIndex.watch(checkedFolder(folder), watcher);
}
