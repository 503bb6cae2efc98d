import { randomUUID } from "node:crypto";
import { sql, type Updateable } from "kysely";
import { type JobNews, type JobRoute, jobStatus } from "../../protocol/jobs.ts";
import { CallError } from "../calls/callError.ts";
import type { OpenDatabase } from "../database/database.ts";
import type { Tables } from "../database/tables.ts";
import type { FileStore } from "../files/fileStore.ts";
import { increaseFrameRate } from "./increaseFrameRate.ts";
import { FfmpegError } from "./runFfmpeg.ts";

type Work = (
	input: string,
	output: string,
	signal: AbortSignal,
	onProgress: (progress: number) => void,
) => Promise<void>;

const works: Record<JobRoute, Work> = {
	"/video/interpolate": increaseFrameRate,
};

const channel = "jobs";
const longestSec = 30 * 60;
const inputOf = (id: string) => `jobs/${id}/input`;
const resultOf = (id: string) => `jobs/${id}/result.mp4`;

/**
 * What the server works out for people. The table says how each job stands; the queue
 * brings it to a server, and to another one when that was killed. A job ends once.
 */
export class Jobs {
	#toEnqueue: { id: string }[] = [];
	readonly #watchers = new Set<(id?: string) => void>();

	private constructor(
		private readonly base: OpenDatabase,
		private readonly files: FileStore,
	) {}

	static async open(base: OpenDatabase, files: FileStore): Promise<Jobs> {
		const jobs = new Jobs(base, files);
		await base.listen(channel, (id) => {
			for (const watcher of jobs.#watchers) watcher(id);
		});
		await base.queue.createQueue(channel, {
			heartbeatSeconds: 10,
			expireInSeconds: longestSec,
			retryLimit: 50,
			retryDelay: 1,
		});
		const tidy = () => jobs.#tidy().catch(console.error);
		await tidy();
		if (base.isOwn) await jobs.#retryWorking();
		setInterval(tidy, 60_000).unref();
		await base.queue.work(
			channel,
			{ pollingIntervalSeconds: 1 },
			async ([job]) => job && jobs.#work(job.id, job.signal),
		);
		return jobs;
	}

	/** Begins with a file that its owner has put into their folder; the job takes it. */
	async create(owner: string, route: JobRoute, path: string): Promise<string> {
		const input = `users/${owner}/${path}`;
		if (!(await this.files.exists(input)))
			throw new CallError(404, "not-found", `There is no ${path}`);
		const { id } = await this.base.database
			.insertInto("jobs")
			.values({ owner, route })
			.returning("id")
			.executeTakeFirstOrThrow();
		await this.files.move(input, inputOf(id));
		this.#enqueue(id);
		return id;
	}

	/** Puts many into the queue with one question to the database; `#tidy` finds those that it misses. */
	#enqueue(id: string): void {
		this.#toEnqueue.push({ id });
		if (this.#toEnqueue.length > 1) return;
		setTimeout(() => {
			const jobs = this.#toEnqueue;
			this.#toEnqueue = [];
			this.base.queue.insert(channel, jobs).catch(console.error);
		}, 50);
	}

	/** Ends it, unless it has ended. */
	async cancel(owner: string, id: string): Promise<void> {
		if (await this.read(owner, id)) await this.#end(id, jobStatus.cancelled);
	}

	/** How a job of this owner stands; nothing for those of others. */
	async read(owner: string, id: string): Promise<JobNews | undefined> {
		const job = await this.base.database
			.selectFrom("jobs")
			.select(["status", "progress"])
			.where("id", "=", id)
			.where("owner", "=", owner)
			.executeTakeFirst();
		if (job?.status !== jobStatus.done) return job;
		return { ...job, download_url: this.files.addressFor("GET", resultOf(id)) };
	}

	/** Calls `changed` whenever the job may stand otherwise; returns what ends that. */
	watch(id: string, changed: () => void): () => void {
		const watcher = (changedId?: string) => {
			if (changedId === undefined || changedId === id) changed();
		};
		this.#watchers.add(watcher);
		return () => this.#watchers.delete(watcher);
	}

	async moveAll(from: string, to: string): Promise<void> {
		await this.base.database
			.updateTable("jobs")
			.set({ owner: to })
			.where("owner", "=", from)
			.execute();
	}

	async deleteAll(owner: string): Promise<void> {
		const deleted = await this.base.database
			.deleteFrom("jobs")
			.where("owner", "=", owner)
			.returning("id")
			.execute();
		for (const { id } of deleted) await this.files.delete(`jobs/${id}`);
	}

	/** What was at work when this server was killed begins anew at once; the queue itself waits a while. */
	async #retryWorking(): Promise<void> {
		const { database, queue } = this.base;
		const working = await database
			.selectFrom("jobs")
			.select("id")
			.where("status", "=", jobStatus.working)
			.execute();
		const ids = working.map(({ id }) => id);
		if (ids.length) await queue.fail(channel, ids);
	}

	async #work(id: string, stopped: AbortSignal): Promise<void> {
		const ended = new AbortController();
		const report = async (progress: number) => {
			const job = await this.#change(id, {
				status: jobStatus.working,
				progress,
			});
			if (!job) ended.abort();
			return job;
		};
		const job = await report(0);
		if (!job) return;
		let reportedAt = Date.now();
		// A killed server leaves its FFmpeg behind, which may still write.
		const output = `jobs/${id}/${randomUUID()}.mp4`;
		try {
			await works[job.route](
				this.files.pathOf(inputOf(id)),
				this.files.pathOf(output),
				AbortSignal.any([stopped, ended.signal]),
				(progress) => {
					if (Date.now() - reportedAt < 1000) return;
					reportedAt = Date.now();
					report(progress).catch(console.error);
				},
			);
			await this.files.move(output, resultOf(id));
			await this.#end(id, jobStatus.done);
		} catch (error) {
			// The queue brings it again.
			if (stopped.aborted) throw error;
			if (ended.signal.aborted) return;
			const status =
				error instanceof FfmpegError ? jobStatus.badInput : jobStatus.failed;
			// One that was cancelled has lost its files.
			if (await this.#end(id, status))
				console.error(`Job ${id} failed:`, error);
		}
	}

	/** False when it had ended already. */
	async #end(id: string, status: number): Promise<boolean> {
		if (!(await this.#change(id, { status }))) return false;
		const kept = status === jobStatus.done ? [resultOf(id)] : [];
		await this.files.deleteOthers(`jobs/${id}`, kept);
		return true;
	}

	/** Nothing when the job has ended already: then it stays as it is. */
	async #change(id: string, values: Updateable<Tables["jobs"]>) {
		const { database } = this.base;
		return database
			.updateTable("jobs")
			.set({ ...values, changedAt: sql`now()` })
			.where("id", "=", id)
			.where("status", "<", jobStatus.done)
			.returning(["route", sql`pg_notify(${channel}, ${id})`.as("told")])
			.executeTakeFirst();
	}

	/** Ends what nobody works on any more, and forgets results after a week. */
	async #tidy(): Promise<void> {
		const { database, queue } = this.base;
		const waiting = await database
			.selectFrom("jobs")
			.select("id")
			.where("status", "=", jobStatus.created)
			.execute();
		// A server that was killed may not have told the queue, which takes each one once.
		if (waiting.length) await queue.insert(channel, waiting);
		// Uploads that no job took.
		await this.files.deleteOlder("users", 24 * 3600_000);
		const stuck = await database
			.selectFrom("jobs")
			.select("id")
			.where("status", "<", jobStatus.done)
			.where("changedAt", "<", sql<Date>`now() - interval '30 minutes'`)
			.execute();
		for (const { id } of stuck) await this.#end(id, jobStatus.tookTooLong);
		const old = await database
			.deleteFrom("jobs")
			.where("changedAt", "<", sql<Date>`now() - interval '7 days'`)
			.returning("id")
			.execute();
		for (const { id } of old) await this.files.delete(`jobs/${id}`);
	}
}
