import { sql } from "kysely";
import type { Database } from "./database.ts";
import { tableSteps } from "./tableSteps.ts";

/** A later version of the server has changed the database, which this one would destroy. */
export class NewerDatabaseError extends Error {
	constructor() {
		super(
			"A newer version of Klipora has changed this database: start that one, or bring the backup back that was made before",
		);
	}
}

/**
 * Takes the steps that this database has not seen, after those of the accounts; of several
 * servers that start at once, one does.
 */
export async function updateTables(
	database: Database,
	updateAccounts: (step: Database) => Promise<void> = async () => {},
): Promise<void> {
	await database.transaction().execute(async (step) => {
		await sql`select pg_advisory_xact_lock(1)`.execute(step);
		const taken = await stepsTaken(step);
		if (taken > tableSteps.length) throw new NewerDatabaseError();
		await updateAccounts(step);
		// What belongs to an account refers to it.
		for (const statement of tableSteps.slice(taken))
			await sql.raw(statement).execute(step);
		if (taken < tableSteps.length)
			await sql`insert into "tableSteps" values (${tableSteps.length})`.execute(
				step,
			);
	});
}

async function stepsTaken(step: Database): Promise<number> {
	await sql`create table if not exists "tableSteps" (taken integer)`.execute(
		step,
	);
	// The first versions put their own number in place of a higher one.
	await sql`create or replace rule "onlyMore" as
		on delete to "tableSteps" do instead nothing`.execute(step);
	const { rows } = await sql<{ taken: number | null }>`
		select max(taken) as taken from "tableSteps"`.execute(step);
	return rows[0]?.taken ?? 0;
}
