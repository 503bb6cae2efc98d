/*
 * Opens databases by address or by folder and checks who is refused: a second server on a claimed
 * folder, and one whose database is damaged.
 */
import { randomUUID } from "node:crypto";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "vitest";
import { copyNewDatabase } from "../testing/testDatabase.ts";
import { openDatabase } from "./database.ts";

test("two servers share a database, but no folder of people's files", async () => {
	const settings = {
		databaseUrl: "postgres://127.0.0.1:9/none",
		folder: `/tmp/${randomUUID()}`,
	};
	const bucket = {
		address: "",
		region: "",
		accessKeyId: "",
		secretAccessKey: "",
	};
	// Nothing needs to listen at that address, because a pool connects only when it is first
	// asked.
	const first = await openDatabase(settings);
	await expect(openDatabase(settings)).rejects.toThrow("Another server uses");
	// With a bucket the folder isn't claimed, so this opens while `first` still holds it.
	await (await openDatabase({ ...settings, bucket })).close();
	await first.close();
	await (await openDatabase(settings)).close();
});

test("of a damaged database the operator hears what to do", async () => {
	const folder = mkdtempSync(join(tmpdir(), "klipora-damaged-"));
	await copyNewDatabase(join(folder, "database"));
	rmSync(join(folder, "database/global/pg_control"));
	await expect(openDatabase({ folder })).rejects.toThrow("bring a backup back");
	rmSync(folder, { recursive: true });
});
