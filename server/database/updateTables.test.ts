import { mkdtemp, readFile, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { sql } from "kysely";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { balanceOf, giveBack } from "../credits/ledger.ts";
import { readSettings } from "../settings.ts";
import { copyEmptyDatabase, copyNewDatabase } from "../testing/testDatabase.ts";
import { type OpenDatabase, openDatabase } from "./database.ts";
import { tableSteps } from "./tableSteps.ts";
import { NewerDatabaseError, updateTables } from "./updateTables.ts";

let folder: string;
let base: OpenDatabase;

beforeEach(async () => {
	folder = await mkdtemp(join(tmpdir(), "klipora-tables-"));
});

async function open(copyDatabase: typeof copyNewDatabase) {
	await copyDatabase(join(folder, "database"));
	base = await openDatabase(readSettings({ DATA_FOLDER: folder }));
	const run = (statement: string) => sql.raw(statement).execute(base.database);
	return { database: base.database, run };
}

afterEach(async () => {
	await base.close();
	await rm(folder, { recursive: true });
});

test("what people had before there was a ledger is theirs, also what open jobs have taken", async () => {
	const { database, run } = await open(copyEmptyDatabase);
	const ledger = tableSteps.findIndex((step) => /"creditLines"/.test(step));
	for (const statement of [
		'create table "user" (id text primary key, email text, "isAnonymous" bool)',
		'create table "session" (id text primary key, "userId" text, "ipAddress" text)',
		...tableSteps.slice(0, ledger),
		'create table "tableSteps" (taken integer)',
		`insert into "tableSteps" values (${ledger})`,
		"insert into \"user\" values ('ann', 'a@a.a'), ('bob', 'b@b.b')",
		`insert into "userCredit" (owner, gift, consumable, "referralCode")
			values ('ann', 3, 400, 'ABCDEFGH'), ('bob', 0, 0, 'HGFEDCBA')`,
		...[100, 200].map(
			(status) => `insert into jobs (owner, person, route, inputs, status, paid)
				values ('ann', 'ann', '/a', '{}', ${status}, '{"gift":7,"consumable":2}')`,
		),
	])
		await run(statement);

	await updateTables(database);
	await updateTables(database);
	expect(await balanceOf(database, "ann")).toMatchObject({
		gift: 3,
		consumable: 400,
	});
	expect(await balanceOf(database, "bob")).toMatchObject({ gift: 0 });
	const jobs = await database.selectFrom("jobs").select(["id"]).execute();
	for (const { id: request } of jobs)
		await giveBack(database, {
			owner: "ann",
			reason: "job",
			request,
			subject: null,
		});
	expect(await balanceOf(database, "ann")).toMatchObject({
		gift: 10,
		consumable: 402,
	});
});

test("what an older server has counted is never done twice, and a newer database stays as it is", async () => {
	const { database, run } = await open(copyNewDatabase);
	const count = (steps: number) =>
		run(`insert into "tableSteps" values (${steps})`);
	// As the first versions did at every start.
	await run('delete from "tableSteps"');
	await count(tableSteps.length - 5);
	await updateTables(database);

	await count(tableSteps.length + 1);
	const updateAccounts = vi.fn();
	await expect(updateTables(database, updateAccounts)).rejects.toThrow(
		NewerDatabaseError,
	);
	expect(updateAccounts).not.toHaveBeenCalled();
});

test("databases of people's servers can be opened: another release of PostgreSQL opens none of them", async () => {
	await open(copyEmptyDatabase);
	const release = await readFile(join(folder, "database/PG_VERSION"), "utf8");
	// A newer PGlite with another one needs a way over for what the older one has written.
	expect(release.trim()).toBe("19");
});
