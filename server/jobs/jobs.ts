import { mkdir, mkdtemp, rm } from "node:fs/promises";
import { join } from "node:path";
import { sql, type Updateable } from "kysely";
import {
	creditsFor,
	type JobNews,
	type JobOrder,
	type JobRoute,
	jobLifeDays,
	jobStatus,
} from "../../protocol/jobs.ts";
import type { Caller } from "../accounts/accounts.ts";
import { CallError } from "../calls/callError.ts";
import type { Credits } from "../credits/credits.ts";
import type { Database, OpenDatabase } from "../database/database.ts";
import type { Tables } from "../database/tables.ts";
import { type LiveDocument, tellChange } from "../documents/liveDocuments.ts";
import { deleteOlder } from "../files/deleteOlder.ts";
import type { PeoplesFiles } from "../files/peoplesFiles.ts";
import type { Room } from "../rooms.ts";
import { increaseFrameRate } from "./increaseFrameRate.ts";
import { measurePictures } from "./measurePictures.ts";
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

const queueName = "jobs";
const longestSec = 30 * 60;
/** What takes longer ends before the queue would have it begun anew, again and again. */
const longestWorkMs = (longestSec - 60) * 1000;
const resultOf = (id: string) => `jobs/${id}/result.mp4`;
const jobPath = (id: string) => `jobs/${id}`;

class ShortOfCredits extends Error {}

/**
 * What the server works out for people. The table says how each job stands; the queue
 * brings it to a server, and to another one when that was killed. A job ends once.
 */
export class Jobs implements Room {
	#toEnqueue: { id: string }[] = [];

	readonly answers = {
		job_create: async (order, { id }) => {
			await this.create(id, order);
			return {};
		},
		job_cancel: async ({ job_id }, { id }) => {
			await this.cancel(id, job_id);
			return {};
		},
	} satisfies Room["answers"];

	private constructor(
		private readonly base: OpenDatabase,
		private readonly files: PeoplesFiles,
		private readonly credits: Credits,
		/** Where programs write, on this machine. */
		private readonly workFolder: string,
	) {}

	static async open(
		base: OpenDatabase,
		files: PeoplesFiles,
		credits: Credits,
		workFolder: string,
	): Promise<Jobs> {
		const jobs = new Jobs(base, files, credits, workFolder);
		await mkdir(workFolder, { recursive: true });
		await base.queue.createQueue(queueName, {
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
			queueName,
			{ pollingIntervalSeconds: 1 },
			async ([job]) => job && jobs.#work(job.id, job.signal),
		);
		return jobs;
	}

	/** Begins with a file that its owner has sent; whoever asks twice gets one job. */
	async create(owner: string, order: JobOrder): Promise<void> {
		const { job_id: id, route, path_in_video: path } = order;
		const { database } = this.base;
		if (await this.read(owner, id)) return;
		const isBegun = await database.transaction().execute(async (step) => {
			const input = await this.files.take(step, owner, path);
			if (!input) return false;
			const job = { id, owner, route, input };
			await step.insertInto("jobs").values(job).execute();
			return true;
		});
		if (isBegun) this.#enqueue(id);
		// Another call may just have begun it.
		else if (!(await this.read(owner, id)))
			throw new CallError(404, "not-found", `There is no ${path}`);
	}

	/** Puts many into the queue with one question to the database; `#tidy` finds those that it misses. */
	#enqueue(id: string): void {
		this.#toEnqueue.push({ id });
		if (this.#toEnqueue.length > 1) return;
		setTimeout(() => {
			const jobs = this.#toEnqueue;
			this.#toEnqueue = [];
			this.base.queue.insert(queueName, jobs).catch(console.error);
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
		return {
			...job,
			download_url: await this.files.store.addressOf(resultOf(id)),
		};
	}

	documentFor({ id }: Caller, path: string): LiveDocument | undefined {
		const [, job] = /^jobs\/([\da-f-]{36})$/.exec(path) ?? [];
		if (!job) return undefined;
		return {
			path,
			read: () => this.read(id, job),
			isLast: (news) => !news || (news as JobNews).status >= jobStatus.done,
		};
	}

	async joined(from: string, to: string): Promise<void> {
		await this.base.database
			.updateTable("jobs")
			.set({ owner: to })
			.where("owner", "=", from)
			.execute();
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
		if (ids.length) await queue.fail(queueName, ids);
	}

	async #work(id: string, stopped: AbortSignal): Promise<void> {
		const ended = new AbortController();
		const report = async (progress: number) => {
			const values = { status: jobStatus.working, progress };
			const job = await this.#change(this.base.database, id, values);
			if (!job) ended.abort();
			return job;
		};
		const job = await report(0);
		if (!job) return;
		let reportedAt = Date.now();
		// A killed server leaves its FFmpeg behind, which may still write.
		const folder = await mkdtemp(join(this.workFolder, "job-"));
		const output = join(folder, "result.mp4");
		const tooLong = AbortSignal.timeout(longestWorkMs);
		const signal = AbortSignal.any([stopped, ended.signal, tooLong]);
		try {
			const input = await this.files.store.openIn(folder, job.input);
			await this.#charge(id, job.route, input, signal);
			await works[job.route](input, output, signal, (progress) => {
				if (Date.now() - reportedAt < 1000) return;
				reportedAt = Date.now();
				report(progress).catch(console.error);
			});
			// Whose it is now.
			const { owner } = (await report(1)) ?? job;
			await this.files.keep(resultOf(id), owner, output);
			if (!(await this.#end(id, jobStatus.done)))
				await this.files.discard([resultOf(id)]);
		} catch (error) {
			// The queue brings it again.
			if (stopped.aborted) throw error;
			if (ended.signal.aborted) return;
			const status = tooLong.aborted
				? jobStatus.tookTooLong
				: statusAfter(error);
			// One that was cancelled has lost its files.
			if ((await this.#end(id, status)) && status === jobStatus.failed)
				console.error(`Job ${id} failed:`, error);
		} finally {
			await rm(folder, { recursive: true, force: true });
		}
	}

	/** Takes what the work costs, once; it comes back unless there is a result. */
	async #charge(
		id: string,
		route: JobRoute,
		film: string,
		signal: AbortSignal,
	): Promise<void> {
		if (!this.credits.welcomeGift) return;
		const price = creditsFor(
			route,
			(await measurePictures(film, signal)).endSec,
		);
		await this.base.database.transaction().execute(async (step) => {
			const job = await step
				.selectFrom("jobs")
				.select(["owner", "paid"])
				.where("id", "=", id)
				.where("status", "<", jobStatus.done)
				.forUpdate()
				.executeTakeFirst();
			if (!job || job.paid) return;
			const taken = await this.credits.take(step, job.owner, price);
			if (!taken) throw new ShortOfCredits();
			await step
				.updateTable("jobs")
				.set({ paid: JSON.stringify(taken) })
				.where("id", "=", id)
				.execute();
		});
	}

	/** False when it had ended already. */
	async #end(id: string, status: number): Promise<boolean> {
		const { database } = this.base;
		const job = await database.transaction().execute(async (step) => {
			const ended = await this.#change(step, id, { status });
			if (ended?.paid && status !== jobStatus.done)
				await this.credits.giveBack(step, ended.owner, ended.paid);
			return ended;
		});
		if (!job) return false;
		await this.files.discard([job.input]);
		return true;
	}

	/** Nothing when the job has ended already: then it stays as it is. */
	async #change(
		database: Database,
		id: string,
		values: Updateable<Tables["jobs"]>,
	) {
		return database
			.updateTable("jobs")
			.set({ ...values, changedAt: sql`now()` })
			.where("id", "=", id)
			.where("status", "<", jobStatus.done)
			.returning(["route", "input", "owner", "paid"])
			.returning(tellChange(jobPath(id)).as("told"))
			.executeTakeFirst();
	}

	/** Ends what nobody works on any more, and forgets old results. */
	async #tidy(): Promise<void> {
		const { database, queue } = this.base;
		const waiting = await database
			.selectFrom("jobs")
			.select("id")
			.where("status", "=", jobStatus.created)
			.execute();
		// A server that was killed may not have told the queue, which takes each one once.
		if (waiting.length) await queue.insert(queueName, waiting);
		// What servers have left that were killed.
		await deleteOlder(this.workFolder, 2 * longestSec * 1000);
		const stuck = await database
			.selectFrom("jobs")
			.select("id")
			.where("status", "<", jobStatus.done)
			.where("changedAt", "<", sql<Date>`now() - interval '30 minutes'`)
			.execute();
		for (const { id } of stuck) await this.#end(id, jobStatus.tookTooLong);
		const old = await database
			.deleteFrom("jobs")
			.where(
				"changedAt",
				"<",
				sql<Date>`now() - ${jobLifeDays} * interval '1 day'`,
			)
			.returning("id")
			.execute();
		await this.files.discard(old.map(({ id }) => resultOf(id)));
	}
}

function statusAfter(error: unknown): number {
	if (error instanceof ShortOfCredits) return jobStatus.shortOfCredits;
	return error instanceof FfmpegError ? jobStatus.badInput : jobStatus.failed;
}
