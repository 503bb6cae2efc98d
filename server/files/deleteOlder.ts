import { readdir, rm, rmdir, stat } from "node:fs/promises";
import { join } from "node:path";

/** Deletes what has lain in a folder, however deep, for longer than that. */
export async function deleteOlder(
	folder: string,
	youngestMs: number,
): Promise<void> {
	const options = { recursive: true, withFileTypes: true } as const;
	const entries = await readdir(folder, options).catch(() => []);
	// Folders come before what is in them.
	for (const entry of entries.reverse()) {
		const path = join(entry.parentPath, entry.name);
		// It may have gone meanwhile.
		const found = await stat(path).catch(() => undefined);
		if (!found || Date.now() - found.mtimeMs <= youngestMs) continue;
		if (found.isFile()) await rm(path, { force: true });
		// One that is not empty stays.
		else await rmdir(path).catch(() => {});
	}
}
