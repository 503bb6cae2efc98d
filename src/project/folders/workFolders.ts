import { deleteLocalFile } from "../../platform/files/localFiles.ts";
import { listLocalFiles } from "../../platform/files/localFolders.ts";

/** Hold what a tool needs while it runs, or what was worked out for the last project. */
const perProject = ["tmp/", "variants/", "in/", "masks/", "viz/", "meta/"];

/**
 * Empties the work folders for newly opened media, but for the picked files themselves:
 * they may wait in one of them. Results, downloads and caches belong to other projects too.
 */
export async function createWorkFolders(
	picked: readonly unknown[],
): Promise<void> {
	for (const path of perProject.flatMap(listLocalFiles))
		if (!picked.includes(path)) await deleteLocalFile(path);
}
