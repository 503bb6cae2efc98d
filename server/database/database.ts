import { Kysely, PostgresDialect, type PostgresPool } from "kysely";
import pg from "pg";
import type { Settings } from "../settings.ts";
import { EmbeddedDatabase } from "./embeddedDatabase.ts";

/** The accounts have tables of their own, which only they read. */
export type Database = Kysely<Record<string, never>>;

/** A PostgreSQL server where there is an address of one, else one inside this process. */
export async function openDatabase({
	databaseUrl,
	folder,
}: Settings): Promise<Database> {
	const pool = databaseUrl
		? new pg.Pool({ connectionString: databaseUrl })
		: await EmbeddedDatabase.open(folder);
	// A connection that breaks while it rests is replaced by the next one.
	if (pool instanceof pg.Pool) pool.on("error", console.error);
	return new Kysely({
		dialect: new PostgresDialect({ pool: pool as PostgresPool }),
	});
}
