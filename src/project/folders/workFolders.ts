import { deleteLocalFile } from "../../platform/files/localFiles.ts";
import { listOwnFiles } from "../../platform/files/localFolders.ts";

/** Hold what a tool needs while it runs, or what was worked out for the last project. */
const perProject = ["tmp/", "variants/", "in/", "masks/", "viz/", "meta/"];

/**
 * Empties the work folders for newly opened media, but for the picked files themselves,
 * which may wait in one of them, and for what other tabs work with. Results, downloads and caches belong to other projects too.
 */
export async function createWorkFolders(
	picked: readonly unknown[],
): Promise<void> {
	const files = await Promise.all(perProject.map(listOwnFiles));
	for (const path of files.flat())
		if (!picked.includes(path)) await deleteLocalFile(path);
}
