import { randomUUID } from "node:crypto";
import { type ExpressionBuilder, sql } from "kysely";
import { filePath } from "../../protocol/filePath.ts";
import { accountShare, guestsShares } from "../../protocol/uploads.ts";
import { CallError } from "../calls/callError.ts";
import type { Database } from "../database/database.ts";
import type { Tables } from "../database/tables.ts";

interface Upload {
	path: string;
	size: number;
	version: string;
}

/** One file, or all that are below a folder. */
export type Place = { file: string } | { folder: string };

const isIn =
	(place: Place) =>
	({ eb }: ExpressionBuilder<Tables, "files">) =>
		"file" in place
			? eb("path", "=", place.file)
			: sql<boolean>`starts_with(path, ${`${place.folder}/`})`;

/** Which files each account has, and by which key their contents lie in the store. */
export class FileTable {
	constructor(private readonly database: Database) {}

	/** The key for an upload: the same one for whoever asks again. */
	begin(
		owner: string,
		upload: Upload,
	): Promise<{ key: string; isNew: boolean }> {
		return this.#change(owner, async (step) => {
			const begun = await findUpload(step, owner, upload);
			if (begun) {
				if (!begun.isWhole && begun.arrived !== null)
					await checkShare(step, owner, [
						{ size: upload.size - begun.arrived },
					]);
				// It may go on for another day.
				await step
					.updateTable("files")
					.set({ changedAt: sql`now()`, arrived: null })
					.where("key", "=", begun.key)
					.where("isWhole", "=", false)
					.execute();
				return { key: begun.key, isNew: false };
			}
			await discard(step, owner, [upload.path], false);
			await checkShare(step, owner, [upload]);
			const key = `files/${randomUUID()}`;
			const file = { key, owner, ...upload };
			await step.insertInto("files").values(file).execute();
			return { key, isNew: true };
		});
	}

	findUpload(owner: string, upload: Upload) {
		return findUpload(this.database, owner, upload);
	}

	/** Whether somebody has a file with this content. */
	async isKept(key: string): Promise<boolean> {
		const file = await this.database
			.selectFrom("files")
			.select("key")
			.where("key", "=", key)
			.where("owner", "is not", null)
			.executeTakeFirst();
		return Boolean(file);
	}

	/**
	 * The upload with this key has come whole and takes the place of what was there; false when it was deleted
	 * meanwhile, or another one has begun in its place. It is given up where other guests have sent too much.
	 */
	finish(
		owner: string,
		path: string,
		key: string,
	): Promise<boolean | "isTooMuch"> {
		return this.#change(owner, async (step) => {
			const begun = await step
				.selectFrom("files")
				.select(["isWhole", "size", "arrived"])
				.where("owner", "=", owner)
				.where("path", "=", path)
				.where("key", "=", key)
				.executeTakeFirst();
			if (!begun || begun.isWhole) return Boolean(begun);
			const bytes = begun.size - (begun.arrived ?? 0);
			if (!(await fitsNetwork(step, owner, { count: 1, bytes }))) {
				await discard(step, owner, [path], false);
				return "isTooMuch";
			}
			await discard(step, owner, [path], true);
			await step
				.updateTable("files")
				.set({ isWhole: true, changedAt: sql`now()` })
				.where("key", "=", key)
				.execute();
			return true;
		});
	}

	list(owner: string, place: Place, step = this.database) {
		return wholeFiles(step, owner, place).orderBy("path").execute();
	}

	/** Replaces what has the same names there. */
	copy(owner: string, from: Place, to: string): Promise<void> {
		const start = "file" in from ? from.file : from.folder;
		return this.#change(owner, async (step) => {
			const files = await wholeFiles(step, owner, from).execute();
			const copies = files.map(({ changedAt: _, ...file }) => ({
				...file,
				path: to + file.path.slice(start.length),
			}));
			if (copies.length === 0 || start === to) return;
			if (copies.some(({ path }) => !filePath.safeParse(path).success))
				throw new CallError(422, "invalid-argument", "A path is too long");
			await checkShare(step, owner, copies);
			const paths = copies.map(({ path }) => path);
			await discard(step, owner, paths, true);
			await step.insertInto("files").values(copies).execute();
		});
	}

	delete(owner: string, place: Place): Promise<void> {
		return this.#change(owner, async (step) => {
			await step
				.updateTable("files")
				.set({ owner: null })
				.where("owner", "=", owner)
				.where(isIn(place))
				.execute();
		});
	}

	/**
	 * All of one account's becomes another's, who keeps their own where both have one, and gets
	 * the latest as far as their share goes. What jobs work on comes along also where that is full,
	 * up to as much again: somebody may have paid for it.
	 */
	move(from: string, to: string): Promise<void> {
		return this.#change(to, async (step) => {
			await step
				.updateTable("files")
				.set({ owner: to })
				.where("owner", "=", from)
				.where(
					sql<boolean>`not exists (
						select from files as own where own.owner = ${to}
						and own.path = files.path and own."isWhole" = files."isWhole"
					)`,
				)
				.where(
					sql<boolean>`(path is null and (key, job) in (
						select key, job from (
							select key, job, sum(size) over latest as bytes,
								count(*) over latest as count
							from files where owner = ${from} and path is null
							window latest as (order by "changedAt" desc, key, job)
						) as more, (
							select coalesce(sum(size), 0) as bytes, count(*) as count
							from files where owner = ${to} and path is null
						) as own
						where own.bytes + more.bytes <= ${accountShare.bytes}
						and own.count + more.count <= ${accountShare.files}
					) or (path, "isWhole") in (
						select path, "isWhole" from (
							select path, "isWhole", sum(size) over latest as bytes,
								count(*) over latest as count
							from files where owner = ${from} and path is not null
							window latest as (order by "changedAt" desc, path, "isWhole")
						) as more, (
							select coalesce(sum(size), 0) as bytes, count(*) as count
							from files where owner = ${to}
						) as own
						where own.bytes + more.bytes <= ${accountShare.bytes}
						and own.count + more.count <= ${accountShare.files}
					))`,
				)
				.execute();
		});
	}

	/** One change of an account's files at a time. */
	#change<T>(owner: string, change: (step: Database) => Promise<T>) {
		return this.database.transaction().execute(async (step) => {
			const account = sql`select from "user" where id = ${owner} for no key update`;
			const { rows } = await account.execute(step);
			if (rows.length === 0)
				throw new CallError(401, "unauthenticated", "The account has ended");
			return change(step);
		});
	}
}

const wholeFiles = (database: Database, owner: string, place: Place) =>
	database
		.selectFrom("files")
		.select(["key", "owner", "size", "version", "isWhole", "changedAt"])
		.select(sql<string>`path`.as("path"))
		.where("owner", "=", owner)
		.where("isWhole", "=", true)
		.where(isIn(place));

const findUpload = (database: Database, owner: string, upload: Upload) =>
	database
		.selectFrom("files")
		.select(["key", "isWhole", "arrived"])
		.where("owner", "=", owner)
		.where("path", "=", upload.path)
		.where("size", "=", upload.size)
		.where("version", "=", upload.version)
		.orderBy("isWhole", "desc")
		.executeTakeFirst();

/** Nobody's files are waste. */
async function discard(
	step: Database,
	owner: string,
	paths: string[],
	isWhole: boolean,
): Promise<void> {
	await step
		.updateTable("files")
		.set({ owner: null })
		.where("owner", "=", owner)
		.where("path", "in", paths)
		.where("isWhole", "=", isWhole)
		.execute();
}

interface Taken {
	count: number;
	bytes: number;
}

/** A guest sends a few files at a time: so many may be on their way. */
const mostOnTheirWay = 100;
export const networkShare: Taken = {
	count: guestsShares * accountShare.files,
	bytes: guestsShares * accountShare.bytes,
};

/** Refuses what would be more than a fair share. */
export async function checkShare(
	step: Database,
	owner: string,
	more: { size: number }[],
): Promise<void> {
	const own = await step
		.selectFrom("files")
		.select([
			sql<number>`count(*)::integer`.as("count"),
			// What is on its way may take all its room at any moment.
			sql<number>`coalesce(sum(
				case when "isWhole" then size else coalesce(arrived, size) end
			), 0)`.as("bytes"),
		])
		.where("owner", "=", owner)
		.executeTakeFirstOrThrow();
	const bytes = more.reduce((sum, file) => sum + file.size, 0);
	if (
		own.count + more.length > accountShare.files ||
		own.bytes + bytes > accountShare.bytes ||
		!(await fitsNetwork(step, owner, { count: more.length, bytes }))
	)
		throw storageFull();
}

export const storageFull = () =>
	new CallError(507, "storage-full", "This account's storage is full");

/**
 * Whether that is not too much for all guests who began in the same network as this one; those
 * with an account share with nobody. What others have only announced takes none of their room.
 */
async function fitsNetwork(
	step: Database,
	owner: string,
	more: Taken,
): Promise<boolean> {
	// They announce one after the other, or none would see the others' files.
	const { rows: networks } = await sql<{ network: string }>`
		select network, pg_advisory_xact_lock(hashtext(network))
		from guests where id = ${owner}
	`.execute(step);
	const [known] = networks;
	if (!known) return true;
	const taken = await step
		.selectFrom("files")
		.innerJoin("guests", "guests.id", "files.owner")
		.select([
			sql<number>`(count(*) filter (where "isWhole"))::integer`.as("count"),
			sql<number>`coalesce(sum(
				case when "isWhole" then size else coalesce(arrived, 0) end
			), 0)`.as("bytes"),
			sql<number>`(count(*) filter (
				where not "isWhole" and files.owner = ${owner}
			))::integer`.as("onTheirWay"),
		])
		.where("network", "=", known.network)
		.executeTakeFirstOrThrow();
	return (
		taken.count + more.count <= networkShare.count &&
		taken.bytes + more.bytes <= networkShare.bytes &&
		taken.onTheirWay <= mostOnTheirWay
	);
}
