/*
 * Writes a long line for each of two people into an embedded database, deletes one of them, and
 * searches the raw files in the folder to see that `clearUp` leaves nothing of that one but keeps
 * the other.
 */
import { execFileSync } from "node:child_process";
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { sql } from "kysely";
import { expect, test } from "vitest";
import { readSettings } from "../settings.ts";
import { copyNewDatabase } from "../testing/testDatabase.ts";
import { clearUp } from "./clearUp.ts";
import { openDatabase } from "./database.ts";

test("what deleted people wrote is gone from the disk", async () => {
	const folder = await mkdtemp(join(tmpdir(), "klipora-clear-"));
	await copyNewDatabase(join(folder, "database"));
	const { database, close } = await openDatabase(
		readSettings({ DATA_FOLDER: folder }),
	);
	// The empty argument becomes `$0`, so that `word` is `$1` and `folder` is `$2`. `|| true` is
	// needed because grep fails when it finds nothing, and `execFileSync` would throw.
	const filesWith = (word: string) => {
		const search = ["-c", 'grep -rla "$1" "$2" || true', "", word, folder];
		return execFileSync("sh", search, { encoding: "utf8" });
	};
	const add = (name: string) =>
		sql`with person as (
			insert into "user" (id, name, email, "emailVerified")
			values (${name}, ${name}, ${`${name}@example.com`}, true) returning id
		) insert into people (owner, line)
			select id, ${name} || repeat(md5(random()::text), 50000) from person`.execute(
			database,
		);
	await add("Ann-Who-Stays");
	await add("Bob-Who-Goes");
	// Without this the rows might be only in the logs, and not yet in the files under `base`.
	await sql`checkpoint`.execute(database);
	expect(filesWith("Bob-Who-Goes")).toContain("base");

	await database.deleteFrom("user").where("id", "=", "Bob-Who-Goes").execute();
	await clearUp(database);
	expect(filesWith("Bob-Who-Goes")).toBe("");
	expect(filesWith("Ann-Who-Stays")).toContain("base");
	await close();
	await rm(folder, { recursive: true });
});
