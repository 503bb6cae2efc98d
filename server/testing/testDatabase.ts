import { createHash } from "node:crypto";
import { cpSync, existsSync, globSync, readFileSync } from "node:fs";
import { mkdir, rename, rm } from "node:fs/promises";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { openAccounts } from "../accounts/accounts.ts";
import { claimFolder, FolderInUseError } from "../database/claimFolder.ts";
import { openDatabase } from "../database/database.ts";
import { startEmbedded } from "../database/startEmbedded.ts";
import { updateTables } from "../database/updateTables.ts";
import { readSettings } from "../settings.ts";

const root = join(import.meta.dirname, "../..");

/** Puts an empty database in place: to make one takes 20 times as long as to copy it. */
export async function copyEmptyDatabase(to: string): Promise<void> {
	const kept = await keep("database-empty", [], async (folder) => {
		await mkdir(folder);
		await (await startEmbedded(folder)).close();
	});
	copy(kept, to);
}

/** Puts a database in place that has its tables, as if its server had been started before. */
export async function copyNewDatabase(to: string): Promise<void> {
	const tables = ["server/{accounts,database}/*.ts"];
	const kept = await keep("database-new", tables, async (folder) => {
		const data = join(folder, "database");
		await copyEmptyDatabase(data);
		const settings = readSettings({ DATA_FOLDER: folder });
		const { database, close } = await openDatabase(settings);
		const nobody = async () => {};
		const events = { joined: nobody, deleted: nobody };
		await openAccounts(settings, database, nobody, events);
		await updateTables(database);
		await close();
	});
	copy(join(kept, "database"), to);
}

/** Many small files: one after the other they cost a tenth. */
const copy = (from: string, to: string) =>
	cpSync(from, to, { recursive: true });

/** What `make` puts into a folder, for as long as nothing changes that it comes from. */
async function keep(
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
