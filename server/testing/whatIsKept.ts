import { readdir } from "node:fs/promises";
import { relative } from "node:path";
import { AwsClient } from "aws4fetch";
import { sql } from "kysely";
import type { Database } from "../database/database.ts";
import type { Bucket } from "../files/s3Store.ts";

/** Every row of every table, as text. */
export async function allRows(database: Database): Promise<string[]> {
	const { rows: tables } = await sql<{ name: string }>`
		select format('%I.%I', schemaname, tablename) as name from pg_tables
		where schemaname not in ('pg_catalog', 'information_schema')
	`.execute(database);
	const rows: string[] = [];
	for (const { name } of tables) {
		const found = await sql<{ row: string }>`
			select to_jsonb(t)::text as row from ${sql.raw(name)} t
		`.execute(database);
		rows.push(...found.rows.map(({ row }) => `${name}: ${row}`));
	}
	return rows;
}

/** All files that a store has, and what has arrived of others. */
export async function allFiles(store: Bucket | string): Promise<string[]> {
	if (typeof store === "string") {
		const options = { recursive: true, withFileTypes: true } as const;
		return (await readdir(store, options).catch(() => []))
			.filter((entry) => entry.isFile())
			.map(({ parentPath, name }) => `${relative(store, parentPath)}/${name}`);
	}
	const client = new AwsClient({ ...store, service: "s3" });
	const lists = ["list-type=2", "uploads="].map(async (list) => {
		const answer = await client.fetch(`${store.address}?${list}`);
		return [...(await answer.text()).matchAll(/<Key>(.*?)<\/Key>/g)];
	});
	return (await Promise.all(lists)).flat().map(([, key = ""]) => key);
}
