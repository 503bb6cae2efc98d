import { sql } from "kysely";
import type { Database } from "../database/database.ts";
import { logFault } from "../outages.ts";
import { type FileStore, uploadLifeSec } from "./fileStore.ts";
import { networkShare } from "./fileTable.ts";

/** What waits for a job there is forgotten when none takes it for so many days. */
const passing = [
	{ folder: "remote/", days: 1 },
	{ folder: "tpl_jobs/", days: 7 },
];

export const isPassing = (path: string): boolean =>
	passing.some(({ folder }) => path.startsWith(folder));

/** Takes out of the store what belongs to nobody, also after a server was killed. */
export class FileWaste {
	#clearing = Promise.resolve();
	readonly #timer: NodeJS.Timeout;
	#isDue = false;
	#isClosed = false;

	constructor(
		private readonly database: Database,
		private readonly store: FileStore,
	) {
		this.#discardOld();
		this.#timer = setInterval(() => this.#discardOld(), 60_000).unref();
	}

	async close(): Promise<void> {
		clearInterval(this.#timer);
		this.#isClosed = true;
		await this.#clearing;
	}

	/** Looks through the files of all people: once in a while is enough. */
	#discardOld(): void {
		this.#clearing = this.#clearing.then(() =>
			this.#discardForgotten()
				.then(() => this.#measurePaused())
				.then(() => this.#holdNetworks())
				.catch(tellFailure),
		);
		this.clearAway();
	}

	/** Nobody has to wait for it. */
	clearAway(): void {
		if (this.#isDue) return;
		this.#isDue = true;
		this.#clearing = this.#clearing.then(() => {
			this.#isDue = false;
			return this.#clear();
		});
	}

	async #clear(): Promise<void> {
		try {
			const waste = await this.database
				.selectFrom("files")
				.select("key")
				.distinct()
				.where("owner", "is", null)
				.execute();
			for (const { key } of waste)
				if (!this.#isClosed) await this.#destroy(key);
		} catch (error) {
			tellFailure(error);
		}
	}

	async #discardForgotten(): Promise<void> {
		const isOlder = (days: number) =>
			sql<boolean>`"changedAt" < now() - ${days} * interval '1 day'`;
		await this.database
			.updateTable("files")
			.set({ owner: null })
			.where((files) =>
				files.or([
					files.and([files("isWhole", "=", false), isOlder(1)]),
					...passing.map(({ folder, days }) =>
						files.and([
							sql<boolean>`starts_with(path, ${folder})`,
							isOlder(days),
						]),
					),
				]),
			)
			.execute();
	}

	/** What was announced and doesn't come takes nobody's room for long. */
	async #measurePaused(): Promise<void> {
		const paused = await this.database
			.selectFrom("files")
			.select(["key", "changedAt"])
			.where("isWhole", "=", false)
			.where("owner", "is not", null)
			.where("arrived", "is", null)
			.where(
				"changedAt",
				"<",
				sql<Date>`now() - ${uploadLifeSec} * interval '1 second'`,
			)
			.execute();
		for (const { key, changedAt } of paused) {
			if (this.#isClosed) return;
			const arrived = await this.store.arrivedBytes(key);
			await this.database
				.updateTable("files")
				.set({ arrived })
				.where("key", "=", key)
				.where("isWhole", "=", false)
				// It may go on by now.
				.where(
					sql<boolean>`date_trunc('milliseconds', "changedAt") = ${changedAt}`,
				)
				.execute();
		}
	}

	/**
	 * All guests of a network may announce more than it has room for: only then is it looked what
	 * really comes, and what is too much comes no further.
	 */
	async #holdNetworks(): Promise<void> {
		const { rows: files } = await sql<{
			key: string;
			network: string;
			/** What has come whole there. */
			whole: number;
		}>`
			with crowded as (
				select network, coalesce(sum(size) filter (where "isWhole"), 0) as whole
				from files join guests on guests.id = owner
				group by network having sum(size) > ${networkShare.bytes}
			)
			select key, network, whole from files join guests on guests.id = owner
				join crowded using (network)
			where not "isWhole" order by "changedAt"
		`.execute(this.database);
		const taken = new Map<string, number>();
		for (const { key, network, whole } of files) {
			if (this.#isClosed) return;
			const before = taken.get(network) ?? whole;
			const all = before + (await this.store.arrivedBytes(key));
			if (all <= networkShare.bytes) taken.set(network, all);
			else
				await this.database
					.updateTable("files")
					.set({ owner: null })
					.where("key", "=", key)
					.where("isWhole", "=", false)
					.execute();
		}
	}

	/** The content goes with the last file that has it. */
	async #destroy(key: string): Promise<void> {
		const { database } = this;
		const used = await database
			.selectFrom("files")
			.select("key")
			.where("key", "=", key)
			.where("owner", "is not", null)
			.executeTakeFirst();
		if (!used) await this.store.delete(key);
		await database
			.deleteFrom("files")
			.where("key", "=", key)
			.where("owner", "is", null)
			.execute();
	}
}

const tellFailure = (error: unknown) =>
	logFault("Files could not be cleared away:", error);
