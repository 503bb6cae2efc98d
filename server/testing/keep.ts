import { createHash } from "node:crypto";
import { existsSync, globSync, readFileSync } from "node:fs";
import { mkdir, rename, rm } from "node:fs/promises";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { claimFolder, FolderInUseError } from "../database/claimFolder.ts";

const root = join(import.meta.dirname, "../..");

/** What `make` puts into a folder, for as long as nothing changes that it comes from. */
export async function keep(
	name: string,
	sources: string[],
	make: (folder: string) => Promise<void>,
): Promise<string> {
	const hash = createHash("sha256");
	for (const file of globSync(["package-lock.json", ...sources], { cwd: root }))
		hash.update(readFileSync(join(root, file)));
	const version = hash.digest("hex").slice(0, 12);
	const kept = join(root, ".cache", `${name}-${version}`);
	while (!existsSync(kept)) {
		try {
			const leave = await claimFolder(kept);
			await makeOnce(kept, make).finally(leave);
		} catch (error) {
			// Another test makes it.
			if (!(error instanceof FolderInUseError)) throw error;
			await wait(300);
		}
	}
	return kept;
}

async function makeOnce(
	folder: string,
	make: (folder: string) => Promise<void>,
): Promise<void> {
	if (existsSync(folder)) return;
	const unfinished = `${folder}-unfinished`;
	await rm(unfinished, { recursive: true, force: true });
	await mkdir(join(unfinished, ".."), { recursive: true });
	await make(unfinished);
	await rename(unfinished, folder);
}
