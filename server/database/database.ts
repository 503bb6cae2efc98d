import { Kysely, PostgresDialect, type PostgresPool } from "kysely";
import pg from "pg";
import { noteOutage } from "../outages.ts";
import type { Settings } from "../settings.ts";
import { claimFolder } from "./claimFolder.ts";
import { EmbeddedDatabase } from "./embeddedDatabase.ts";
import { listenOnServer } from "./listenOnServer.ts";
import type { Tables } from "./tables.ts";

export type Database = Kysely<Tables>;

export interface OpenDatabase {
	database: Database;
	/** No other server works with it. */
	isOwn: boolean;
	/** Calls `hear` with each message of a channel; with none when some may have been missed. */
	listen(channel: string, hear: (message?: string) => void): Promise<unknown>;
	close(): Promise<void>;
}

/** A PostgreSQL server where there is an address of one, else one inside this process. */
export async function openDatabase({
	databaseUrl,
	folder,
	bucket,
}: Pick<Settings, "databaseUrl" | "folder" | "bucket">): Promise<OpenDatabase> {
	if (!databaseUrl) {
		const own = await EmbeddedDatabase.open(folder);
		const database = queriesTo(own, "DATA_FOLDER");
		return {
			database,
			isOwn: true,
			listen: (channel, hear) => own.listen(channel, hear),
			close: () => database.destroy(),
		};
	}
	// Nor may two write to people's files there: what was looked into could change afterwards.
	const leaveFolder = bucket ? undefined : await claimFolder(folder);
	const pool = new pg.Pool({ connectionString: databaseUrl });
	// A connection that breaks is replaced by the next one, whether it rests or is being asked:
	// whoever asks hears of it, too.
	pool.on("connect", (client) => client.on("error", () => {}));
	pool.on("error", (error) => noteOutage("DATABASE_URL", error));
	const server = {
		options: {},
		end: () => pool.end(),
		connect: () =>
			pool.connect().catch((error) => {
				noteOutage("DATABASE_URL", error);
				throw error;
			}) as ReturnType<PostgresPool["connect"]>,
	};
	const database = queriesTo(server, "DATABASE_URL");
	const ended = new AbortController();
	return {
		database,
		isOwn: false,
		listen: (channel, hear) =>
			listenOnServer(databaseUrl, channel, hear, ended.signal),
		async close() {
			ended.abort();
			await database.destroy();
			leaveFolder?.();
		},
	};
}

const queriesTo = (
	pool: PostgresPool,
	setting: "DATABASE_URL" | "DATA_FOLDER",
): Database =>
	new Kysely({
		dialect: new PostgresDialect({ pool }),
		log(event) {
			if (event.level === "error" && isAway(event.error))
				noteOutage(setting, event.error);
		},
	});

/** Whether a question has failed by the state of the database, and not by what was asked. */
const isAway = (error: unknown): boolean =>
	!(error instanceof pg.DatabaseError) ||
	// No connection, no room or no memory, told to end, or beginning.
	/^(08|53|57P)/.test(error.code ?? "");
