import { once } from "node:events";
import { existsSync } from "node:fs";
import { mkdir, rename, rm } from "node:fs/promises";
import { join } from "node:path";
import { Worker } from "node:worker_threads";
import type { PGlite } from "@electric-sql/pglite";
import type { PostgresPool, PostgresPoolClient } from "kysely";
import pg from "pg";
import { checkLeastRoom } from "../files/diskRoom.ts";
import { makePrivate } from "../makePrivate.ts";
import { claimFolder } from "./claimFolder.ts";
import { EmbeddedConnection } from "./embeddedConnection.ts";
import { startEmbedded } from "./startEmbedded.ts";

/** So many statements are understood once and for all. */
const mostPrepared = 1000;

/** It says nothing that would help: only that it ended. */
export class ClosedDatabaseError extends Error {
	constructor(folder: string, cause: unknown) {
		super(
			`The database in ${folder} can't be opened, and nobody can sign in. Start the server anew; where that doesn't help, the database is damaged (or was copied while a server ran): bring a backup back`,
			{ cause },
		);
	}
}

/**
 * PostgreSQL inside this process. It has one connection: whoever takes it has it for
 * a whole transaction, and the others wait in line.
 */
export class EmbeddedDatabase implements PostgresPool {
	readonly options = {};
	/** The names of statements that were asked before: that saves most of the work. */
	readonly #prepared = new Map<string, string>();
	#lastTurn = Promise.resolve();

	private constructor(
		private readonly database: PGlite,
		private readonly client: pg.Client,
		private readonly leaveFolder: () => void,
	) {}

	static async open(folder: string): Promise<EmbeddedDatabase> {
		await checkLeastRoom(folder);
		const leaveFolder = await claimFolder(folder);
		const data = join(folder, "database");
		if (!existsSync(data)) await makeDatabase(data);
		// Its own files are open to everybody.
		await makePrivate(data);
		const database = await startEmbedded(data).catch((error) => {
			throw new ClosedDatabaseError(data, error);
		});
		const client = new pg.Client({
			stream: () => new EmbeddedConnection(database),
			user: "postgres",
			database: "postgres",
		});
		client.on("error", console.error);
		await client.connect();
		return new EmbeddedDatabase(database, client, leaveFolder);
	}

	async connect(): Promise<PostgresPoolClient> {
		const release = await this.#takeTurn();
		const query = (text: string, parameters: readonly unknown[] = []) =>
			this.client.query({
				text,
				values: [...parameters],
				name: parameters.length ? this.#nameOf(text) : undefined,
			});
		return { query, release } as unknown as PostgresPoolClient;
	}

	async listen(
		channel: string,
		hear: (message: string) => void,
	): Promise<void> {
		this.client.on("notification", ({ channel: told, payload = "" }) => {
			if (told === channel) hear(payload);
		});
		const release = await this.#takeTurn();
		const listen = `listen ${pg.escapeIdentifier(channel)}`;
		await this.client.query(listen).finally(release);
	}

	async end(): Promise<void> {
		await this.#takeTurn();
		await this.database.close();
		this.leaveFolder();
	}

	#nameOf(text: string): string | undefined {
		const known = this.#prepared.get(text);
		if (known || this.#prepared.size === mostPrepared) return known;
		const name = `statement ${this.#prepared.size}`;
		this.#prepared.set(text, name);
		return name;
	}

	async #takeTurn(): Promise<() => void> {
		const before = this.#lastTurn;
		let release = () => {};
		this.#lastTurn = new Promise((done) => {
			release = done;
		});
		await before;
		return release;
	}
}

/** Meanwhile the server answers; and a server that is killed then leaves no half of one. */
async function makeDatabase(folder: string): Promise<void> {
	const unfinished = `${folder}-unfinished`;
	await rm(unfinished, { recursive: true, force: true });
	await mkdir(unfinished, { recursive: true });
	// The build puts the thread's program beside this one.
	const ending = import.meta.url.endsWith(".ts") ? "ts" : "js";
	const program = new URL(`./makeDatabase.${ending}`, import.meta.url);
	const [code] = await once(
		new Worker(program, { workerData: unfinished }),
		"exit",
	);
	if (code !== 0) throw new Error("The database could not be made");
	await rename(unfinished, folder);
}
