import { once } from "node:events";
import { existsSync } from "node:fs";
import { mkdir, rename, rm } from "node:fs/promises";
import { join } from "node:path";
import { Worker } from "node:worker_threads";
import { PGlite } from "@electric-sql/pglite";
import type { PostgresPool, PostgresPoolClient } from "kysely";
import { claimFolder } from "./claimFolder.ts";

/**
 * PostgreSQL inside this process. It has one connection: whoever takes it has it for
 * a whole transaction, and the others wait in line.
 */
export class EmbeddedDatabase implements PostgresPool {
	readonly options = {};
	#lastTurn = Promise.resolve();

	private constructor(
		private readonly database: PGlite,
		private readonly leaveFolder: () => void,
	) {}

	static async open(folder: string): Promise<EmbeddedDatabase> {
		const leaveFolder = await claimFolder(folder);
		const data = join(folder, "database");
		if (!existsSync(data)) await makeDatabase(data);
		const database = await PGlite.create(data);
		return new EmbeddedDatabase(database, leaveFolder);
	}

	async connect(): Promise<PostgresPoolClient> {
		const release = await this.#takeTurn();
		const query = async (text: string, parameters: readonly unknown[]) => {
			const { rows, affectedRows } = await this.database.query(text, [
				...parameters,
			]);
			const command = text.trim().split(/\s/, 1)[0]?.toUpperCase();
			return { command, rowCount: affectedRows ?? rows.length, rows };
		};
		return { query, release } as PostgresPoolClient;
	}

	async listen(
		channel: string,
		hear: (message: string) => void,
	): Promise<void> {
		const release = await this.#takeTurn();
		await this.database.listen(channel, hear).finally(release);
	}

	async end(): Promise<void> {
		await this.#takeTurn();
		await this.database.close();
		this.leaveFolder();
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
