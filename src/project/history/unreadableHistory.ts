import { localContentOf } from "../../platform/files/localFiles.ts";
import { listLocalFiles } from "../../platform/files/localFolders.ts";

const mark = ".unreadable-";

const copiesIn = (folder: string) =>
	listLocalFiles(folder).filter((path) => path.includes(mark));

/**
 * Where a history that can't be read is kept, before the next save replaces it. One that is
 * opened again and again is kept once.
 */
export function unreadableCopyOf(path: string): string {
	const content = localContentOf(path);
	const copies = copiesIn(path.slice(0, path.lastIndexOf("/") + 1));
	return (
		copies.find((copy) => localContentOf(copy) === content) ??
		path.replace(".json", `${mark}${Date.now()}.json`)
	);
}

/** Whether a project keeps such a history: nobody knows what files that still needs. */
export const hasUnreadableHistory = (projectFolder: string) =>
	copiesIn(`${projectFolder}proc/`).length > 0;
