import { sql } from "kysely";
import type { Database } from "./database.ts";
import { tableSteps } from "./tableSteps.ts";

/** Takes the steps that this database has not seen; of two servers that start at once, one does. */
export async function updateTables(database: Database): Promise<void> {
	await database.transaction().execute(async (step) => {
		await sql`select pg_advisory_xact_lock(1)`.execute(step);
		await sql`create table if not exists "tableSteps" (taken integer)`.execute(
			step,
		);
		const { rows } = await sql<{
			taken: number;
		}>`select taken from "tableSteps"`.execute(step);
		for (const statement of tableSteps.slice(rows[0]?.taken ?? 0))
			await sql.raw(statement).execute(step);
		await sql`delete from "tableSteps"`.execute(step);
		await sql`insert into "tableSteps" values (${tableSteps.length})`.execute(
			step,
		);
	});
}
