import { createHash } from "node:crypto";
import { sql } from "kysely";
import { CallError } from "../calls/callError.ts";
import type { Database } from "../database/database.ts";
import type { FileStore } from "../files/fileStore.ts";
import type { MusicKey } from "../settings.ts";
import { songIn } from "./musicService.ts";

/** More of a sound tells nothing new. */
const mostBytes = 6 * 2 ** 20;
/** The operator pays for each: so many a day for one account, and for all. */
const mostOwn = 50;
const mostInAll = 2000;

/** Has a service hear whose songs people's sounds are, and remembers what it said. */
export class SoundChecks {
	constructor(
		private readonly database: Database,
		private readonly store: FileStore,
		private readonly music: MusicKey,
	) {}

	/** The song in a stored sound; fails when nobody can say, or once it is `calledOff`. */
	async songIn(
		key: string,
		owner: string,
		calledOff: AbortSignal,
	): Promise<string | undefined> {
		const sound = await this.store.read(key, mostBytes);
		const digest = createHash("sha256").update(sound).digest("hex");
		const known = await this.database
			.selectFrom("soundChecks")
			.select("song")
			.where("sound", "=", digest)
			.where("isAnswered", "=", true)
			.executeTakeFirst();
		if (known) return known.song ?? undefined;
		calledOff.throwIfAborted();
		const id = await this.#begin(digest, owner);
		const song = await songIn(sound, this.music, calledOff);
		await this.database
			.updateTable("soundChecks")
			.set({ isAnswered: true, song })
			.where("id", "=", id)
			.execute();
		return song;
	}

	/** Each counts, whatever comes of it. */
	async #begin(sound: string, owner: string): Promise<string> {
		const today = await this.database
			.selectFrom("soundChecks")
			.select(({ fn }) => [
				fn.countAll<string>().as("all"),
				fn.countAll<string>().filterWhere("owner", "=", owner).as("own"),
			])
			.where("askedAt", ">", sql<Date>`now() - interval '1 day'`)
			.executeTakeFirstOrThrow();
		if (Number(today.own) >= mostOwn || Number(today.all) >= mostInAll)
			throw new CallError(429, "musicNotChecked", "Try again tomorrow");
		const { id } = await this.database
			.insertInto("soundChecks")
			.values({ sound, owner })
			.returning("id")
			.executeTakeFirstOrThrow();
		return id;
	}
}
