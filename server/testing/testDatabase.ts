import { existsSync } from "node:fs";
import { cp, mkdir, readFile, rename, rm } from "node:fs/promises";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { PGlite } from "@electric-sql/pglite";
import { claimFolder, FolderInUseError } from "../database/claimFolder.ts";

const root = join(import.meta.dirname, "../..");

/** Puts an empty database in place: to make one takes 20 times as long as to copy it. */
export async function copyEmptyDatabase(to: string): Promise<void> {
	const made = await readFile(
		join(root, "node_modules/@electric-sql/pglite/package.json"),
		"utf8",
	);
	const kept = join(root, ".cache", `database-${JSON.parse(made).version}`);
	while (!existsSync(kept)) {
		try {
			const leave = await claimFolder(kept);
			await makeDatabase(kept).finally(leave);
		} catch (error) {
			// Another test makes it.
			if (!(error instanceof FolderInUseError)) throw error;
			await wait(300);
		}
	}
	await cp(kept, to, { recursive: true });
}

async function makeDatabase(folder: string): Promise<void> {
	if (existsSync(folder)) return;
	const unfinished = `${folder}-unfinished`;
	await rm(unfinished, { recursive: true, force: true });
	await mkdir(unfinished, { recursive: true });
	await (await PGlite.create(unfinished)).close();
	await rename(unfinished, folder);
}
