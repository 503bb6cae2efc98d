import { setImmediate as othersTurn } from "node:timers/promises";
import { sql } from "kysely";
import type { Database } from "./database.ts";

/** More were never seen: a database that is seldom cleared up keeps some for later. */
const mostLogs = 100;

/**
 * Gives the room of deleted rows back to the disk, on which nothing of them can be read then, nor in the
 * logs of what was changed. Others wait for one table at most: `largest`, in bytes, says for how long.
 */
export async function clearUp(
	database: Database,
	largest = Infinity,
): Promise<void> {
	const { rows: tables } = await sql<{ name: string }>`
		select quote_ident(relname) as name from pg_class
		where relkind = 'r' and relnamespace = 'public'::regnamespace
		and pg_total_relation_size(oid) <= ${largest}::double precision
	`.execute(database);
	for (const { name } of tables) {
		await sql.raw(`vacuum full ${name}`).execute(database);
		await othersTurn();
	}
	for (let tries = 0; tries < mostLogs; tries++) {
		await sql`select pg_switch_wal()`.execute(database);
		await sql`checkpoint`.execute(database);
		await othersTurn();
		const { rows: logs } = await sql`select from pg_ls_waldir()`.execute(
			database,
		);
		if (logs.length <= 1) return;
	}
}
