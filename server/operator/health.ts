import type { IncomingMessage, ServerResponse } from "node:http";
import { sql } from "kysely";
import type { Database } from "../database/database.ts";
import { checkRoom } from "../files/diskRoom.ts";
import type { FileStore } from "../files/fileStore.ts";
import type { Room } from "../rooms.ts";

/** Whoever asks wants to know it now. */
const patienceMs = 5000;

/** Tells proxies and whoever watches over the server whether it can work. */
export class Health implements Room {
	/** However many ask at once, it looks once. */
	#looking?: Promise<Record<string, boolean>>;

	constructor(
		private readonly database: Database,
		private readonly store: FileStore,
		/** Where this server writes, wherever people's files lie. */
		private readonly folder: string,
	) {}

	readonly addresses = {
		"/api/health": async (_: IncomingMessage, response: ServerResponse) => {
			this.#looking ??= this.#look().finally(() => {
				this.#looking = undefined;
			});
			const found = await this.#looking;
			const isWell = Object.values(found).every(Boolean);
			response
				.writeHead(isWell ? 200 : 503, {
					"content-type": "application/json",
					"cache-control": "no-store",
				})
				.end(JSON.stringify(found));
		},
	};

	async #look(): Promise<Record<string, boolean>> {
		const [database, files, disk] = await Promise.all([
			answers(sql`select 1`.execute(this.database)),
			answers(this.store.check()),
			answers(checkRoom(this.folder)),
		]);
		return { database, files, disk };
	}
}

function answers(question: Promise<unknown>): Promise<boolean> {
	return new Promise((know) => {
		const timer = setTimeout(know, patienceMs, false);
		question
			.then(
				() => know(true),
				() => know(false),
			)
			.finally(() => clearTimeout(timer));
	});
}
