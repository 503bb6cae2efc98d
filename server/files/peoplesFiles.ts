import { stat } from "node:fs/promises";
import { sql } from "kysely";
import { jobStatus } from "../../protocol/jobs.ts";
import { type StoredFile, storeIsClosed } from "../../protocol/uploads.ts";
import { CallError } from "../calls/callError.ts";
import type { Database } from "../database/database.ts";
import type { TellOperator } from "../operator/tellOperator.ts";
import { logFault, sentenceOf } from "../outages.ts";
import type { Room } from "../rooms.ts";
import type { FileStore } from "./fileStore.ts";
import { checkShare, FileTable, type Place, storageFull } from "./fileTable.ts";
import { FileWaste, isPassing } from "./fileWaste.ts";
import type { FolderStore } from "./folderStore.ts";
import { ClosedToPagesError } from "./s3Store.ts";

/**
 * What the server keeps for people, up to a fair share for each account: files that they
 * know by a path, and those that their jobs need and make. A path never reaches a disk.
 */
export class PeoplesFiles implements Room {
	readonly #files: FileTable;
	readonly #waste: FileWaste;

	constructor(
		private readonly database: Database,
		readonly store: FileStore & Partial<Pick<FolderStore, "answer">>,
		/** Where people's pages come from. */
		private readonly address = "",
		private readonly tellOperator: TellOperator = logFault,
	) {
		this.#files = new FileTable(database);
		this.#waste = new FileWaste(database, store);
	}

	readonly answers = {
		s3_upload_url: async (upload, { id }) => {
			const { key, isNew } = await this.#files.begin(id, upload);
			const urls = await this.store.missingParts(key, upload.size, isNew);
			// Whoever asks again may not have been let in.
			if (!isNew && Object.keys(urls).length > 0) await this.#checkPages();
			if (await this.#files.findUpload(id, upload)) return { urls };
			return this.#giveUp(key);
		},
		s3_upload_finish: async (upload, { id }) => {
			const begun = await this.#files.findUpload(id, upload);
			// Also what counts as whole is looked at: sending it again brings back what was lost.
			if (!begun || !(await this.store.joinParts(begun.key, upload.size)))
				throw new CallError(409, "incomplete", "Parts of it are missing");
			const isKept = await this.#files.finish(id, upload.path, begun.key);
			if (!isKept) return this.#giveUp(begun.key);
			this.#waste.clearAway();
			if (isKept === "isTooMuch") throw storageFull();
			return {};
		},
		s3_download_url: async ({ path }, { id }) => {
			const [file] = await this.#files.list(id, { file: path });
			if (!file) throw new CallError(404, "not-found", `There is no ${path}`);
			return { url: await this.store.addressOf(file.key) };
		},
		s3_metadata: async ({ path }, { id }) => {
			const [file] = await this.#list(id, { file: path });
			return { file: file ?? null };
		},
		s3_list: async ({ path }, { id }) => ({
			files: await this.#list(id, { folder: path }),
		}),
		files_check: async ({ refused }) => {
			await this.#checkPages();
			if (refused) this.#noteRefusal(refused);
			return {};
		},
		s3_copy: ({ from, to }, { id }) => this.#copy(id, { file: from }, to),
		s3_copy_directory: ({ from, to }, { id }) =>
			this.#copy(id, { folder: from }, to),
		s3_delete: ({ path }, { id }) => this.#delete(id, { file: path }),
		s3_delete_directory: ({ path }, { id }) =>
			this.#delete(id, { folder: path }),
	} satisfies Room["answers"];

	get addresses(): Room["addresses"] {
		const { store } = this;
		if (!store.answer) return {};
		return { "/api/files/": store.answer.bind(store) };
	}

	async joined(guest: string, account: string): Promise<void> {
		await this.#files.move(guest, account);
	}

	async deleted(): Promise<void> {
		this.#waste.clearAway();
	}

	close(): Promise<void> {
		return this.#waste.close();
	}

	/**
	 * Gives a job a file of its owner's, by its key, until `discard`. What was only sent for
	 * jobs is no one else's then. Nothing when the account has no such file.
	 */
	async take(
		step: Database,
		owner: string,
		path: string,
		job: string,
	): Promise<string | undefined> {
		const [file] = await this.#files.list(owner, { file: path }, step);
		if (!file) return undefined;
		if (isPassing(path))
			await step
				.updateTable("files")
				.set({ path: null, job })
				.where("owner", "=", owner)
				.where("path", "=", path)
				.where("isWhole", "=", true)
				.execute();
		else {
			// One film can be worked on again and again, and each result is kept for days.
			await checkShare(step, owner, [file]);
			await step
				.insertInto("files")
				.values({
					key: file.key,
					owner,
					path: null,
					job,
					size: file.size,
					version: "",
					isWhole: true,
				})
				.execute();
		}
		return file.key;
	}

	/** What comes back of a job is about as much as was sent; others that are open need room, too. */
	async checkRoomForResult(
		step: Database,
		owner: string,
		job: string,
	): Promise<void> {
		const { bytes } = await step
			.selectFrom("files")
			.select(sql<number>`coalesce(sum(size), 0)`.as("bytes"))
			.where("owner", "=", owner)
			.where(sql<boolean>`(job = ${job} or job in (
				select id from jobs where owner = ${owner} and status < ${jobStatus.done}
			))`)
			.executeTakeFirstOrThrow();
		await checkShare(step, owner, [{ size: bytes }]);
	}

	/** What was sent for a job, in bytes. */
	async sentFor(job: string): Promise<number> {
		const { bytes } = await this.database
			.selectFrom("files")
			.select(sql<number>`coalesce(sum(size), 0)`.as("bytes"))
			.where("job", "=", job)
			.executeTakeFirstOrThrow();
		return bytes;
	}

	/** The account's own files below a folder. */
	list(owner: string, folder: string) {
		return this.#files.list(owner, { folder });
	}

	/** Gives a job these of a folder's files, which were only sent for it; false when one of them is no more. */
	async takeAll(
		step: Database,
		owner: string,
		folder: string,
		keys: string[],
		job: string,
	): Promise<boolean> {
		const taken = await step
			.updateTable("files")
			.set({ path: null, job })
			.where("owner", "=", owner)
			.where("isWhole", "=", true)
			.where(sql<boolean>`key = any(${keys}) and starts_with(path, ${folder})`)
			.executeTakeFirst();
		return Number(taken.numUpdatedRows) === keys.length;
	}

	/** Keeps what a job has made for its owner, by a key of the job's own. */
	async keep(
		key: string,
		owner: string,
		file: string,
		job: string,
	): Promise<void> {
		const { size } = await stat(file);
		await this.database
			.insertInto("files")
			.values({ key, owner, path: null, job, size, version: "", isWhole: true })
			.execute();
		await this.store.keep(file, key);
	}

	/** Parts with all that these jobs have taken or kept, but for the results. */
	async discard(
		step: Database,
		jobs: string[],
		results: string[] = [],
	): Promise<void> {
		await step
			.updateTable("files")
			.set({ owner: null })
			.where(sql<boolean>`job = any(${jobs}) and key <> all(${results})`)
			.execute();
	}

	/** Nobody has to wait until what was discarded is gone. */
	clearAway(): void {
		this.#waste.clearAway();
	}

	/** Browsers keep the reason from pages, so that phones can't tell. */
	async #checkPages(): Promise<void> {
		try {
			await this.store.checkPages?.(this.address);
		} catch (error) {
			if (!(error instanceof ClosedToPagesError)) return;
			this.tellOperator(sentenceOf(error));
			throw new CallError(503, storeIsClosed, "No page may use it");
		}
	}

	/** Rules may let in this server, and not the networks of phones; a proxy may take only small files. */
	#noteRefusal(status: number): never {
		const who = this.store.checkPages
			? "What S3_URL names takes this server's files, but"
			: "What stands before this server";
		this.tellOperator(`${who} answers ${status} to phones that send theirs`);
		throw new CallError(503, storeIsClosed, "No page may use it");
	}

	/** For an upload that is gone: it was deleted, and nothing more may arrive, or a job has it already. */
	async #giveUp(key: string): Promise<never> {
		if (!(await this.#files.isKept(key))) await this.store.delete(key);
		throw new CallError(409, "aborted", "Another call has ended this upload");
	}

	async #list(owner: string, place: Place): Promise<StoredFile[]> {
		const files = await this.#files.list(owner, place);
		return files.map(({ path, size, version, changedAt }) => ({
			path,
			size,
			version,
			modified_at: changedAt.getTime(),
		}));
	}

	async #copy(owner: string, from: Place, to: string) {
		await this.#files.copy(owner, from, to);
		this.#waste.clearAway();
		return {};
	}

	async #delete(owner: string, place: Place) {
		await this.#files.delete(owner, place);
		this.#waste.clearAway();
		return {};
	}
}
