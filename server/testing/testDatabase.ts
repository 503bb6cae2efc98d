import { cpSync } from "node:fs";
import { mkdir } from "node:fs/promises";
import { join } from "node:path";
import { openAccounts, updateAccountTables } from "../accounts/accounts.ts";
import { openDatabase } from "../database/database.ts";
import { startEmbedded } from "../database/startEmbedded.ts";
import { updateTables } from "../database/updateTables.ts";
import { readSettings } from "../settings.ts";
import { keep } from "./keep.ts";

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
		const accounts = await openAccounts(settings, database, nobody, events);
		await updateTables(database, (step) => updateAccountTables(accounts, step));
		await close();
	});
	copy(join(kept, "database"), to);
}

/** Many small files: one after the other they cost a tenth. */
const copy = (from: string, to: string) =>
	cpSync(from, to, { recursive: true });
