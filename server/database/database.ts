import { Kysely, PostgresDialect, type PostgresPool } from "kysely";
import pg from "pg";
import { fromPglite, PgBoss } from "pg-boss";
import type { Settings } from "../settings.ts";
import { EmbeddedDatabase } from "./embeddedDatabase.ts";
import { listenOnServer } from "./listenOnServer.ts";
import type { Tables } from "./tables.ts";

export type Database = Kysely<Tables>;

export interface OpenDatabase {
	database: Database;
	/** No other server works with it. */
	isOwn: boolean;
	/** The queue of work, in the same database. */
	queue: PgBoss;
	/** Calls `hear` with each message of a channel; with none when some may have been missed. */
	listen(channel: string, hear: (message?: string) => void): Promise<unknown>;
	close(): Promise<void>;
}

/** How often the queue looks for work whose server is gone. */
const superviseIntervalSeconds = 10;

/** A PostgreSQL server where there is an address of one, else one inside this process. */
export async function openDatabase({
	databaseUrl,
	folder,
}: Settings): Promise<OpenDatabase> {
	const opened = databaseUrl
		? openServer(databaseUrl)
		: await openEmbedded(folder);
	const { pool, queue } = opened;
	const database = new Kysely<Tables>({
		dialect: new PostgresDialect({ pool: pool as PostgresPool }),
	});
	queue.on("error", console.error);
	await queue.start();
	return {
		...{ database, queue, listen: opened.listen },
		isOwn: !databaseUrl,
		async close() {
			await queue.stop({ graceful: false });
			await opened.close?.();
			await database.destroy();
		},
	};
}

async function openEmbedded(folder: string) {
	const pool = await EmbeddedDatabase.open(folder);
	return {
		pool,
		queue: new PgBoss({
			...{ db: fromPglite(pool), backend: "pglite" },
			superviseIntervalSeconds,
		}),
		listen: (channel: string, hear: (message: string) => void) =>
			pool.listen(channel, hear),
		close: undefined,
	};
}

function openServer(address: string) {
	const pool = new pg.Pool({ connectionString: address });
	// A connection that breaks while it rests is replaced by the next one.
	pool.on("error", console.error);
	const ended = new AbortController();
	return {
		pool,
		queue: new PgBoss({ connectionString: address, superviseIntervalSeconds }),
		listen: (channel: string, hear: (message?: string) => void) =>
			listenOnServer(address, channel, hear, ended.signal),
		close: async () => ended.abort(),
	};
}
