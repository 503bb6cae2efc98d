/*
 * Joins the jobs to the rest of the server: answers the calls about them, shows each one as a
 * document that can be followed, and tidies up once on opening and then every minute. open() finds
 * out what this machine can do and builds the table, which keeps how jobs stand in the database,
 * and the queue, which hands work to workOnJob with that same table. The queue gets only the
 * routes this machine can work on, while orders are held against what all living servers offer
 * together.
 */
import { readdir, rm } from "node:fs/promises";
import { join } from "node:path";
import {
	type JobNews,
	type JobRoute,
	jobKinds,
	jobStatus,
	needsPlan,
} from "../../protocol/jobs.ts";
import type { RemoteConfigValues } from "../../protocol/remoteConfig.ts";
import type { Caller } from "../accounts/accounts.ts";
import { CallError } from "../calls/callError.ts";
import type { Database, OpenDatabase } from "../database/database.ts";
import type { LiveDocument } from "../documents/liveDocuments.ts";
import { checkRoom } from "../files/diskRoom.ts";
import type { PeoplesFiles } from "../files/peoplesFiles.ts";
import { logFault } from "../outages.ts";
import type { Room } from "../rooms.ts";
import type { Settings } from "../settings.ts";
import { refusal } from "../store/refusal.ts";
import type { Store } from "../store/store.ts";
import { uuid } from "../uuid.ts";
import { JobQueue } from "./jobQueue.ts";
import { JobTable } from "./jobTable.ts";
import { hasPrograms } from "./runProgram.ts";
import { findRecogniser } from "./speech/recogniser.ts";
import { type Means, workFor } from "./work.ts";
import { workOnJob } from "./workOnJob.ts";

const routes = Object.keys(jobKinds) as JobRoute[];
/**
 * The whole path has to match, so nothing may follow the id.
 */
const jobPath = new RegExp(`^jobs/(${uuid})$`);

/** What the server works out for people. */
export class Jobs implements Room {
	/**
	 * unref() keeps this timer alone from holding the process open.
	 */
	readonly #tidying = setInterval(() => this.#tidy(), 60_000).unref();

	private constructor(
		private readonly database: Database,
		private readonly table: JobTable,
		private readonly queue: JobQueue,
		/** Where programs write, on this machine. */
		private readonly workFolder: string,
		private readonly means: Means,
		private readonly store: Store,
	) {}

	static async open(
		base: OpenDatabase,
		files: PeoplesFiles,
		store: Store,
		{ folder, aiService: service, jobs: wanted = [""] }: Settings,
	): Promise<Jobs> {
		const table = new JobTable(base.database, files, store);
		const workFolder = join(folder, "work");
		// Looked up once and then kept: a program installed later counts only after a new start.
		const means = {
			hasPrograms: hasPrograms("ffmpeg", "ffprobe"),
			service,
			recogniser: await findRecogniser(join(folder, "models")),
		};
		if (!means.hasPrograms)
			console.error(
				"Without FFmpeg the app leaves out the tools that the server works for: install it, then start the server anew",
			);
		// A route must pass both tests: there is work for it with these means, and it begins with
		// one of the wanted starts. "/video", for example, lets in "/video/edit" and
		// "/video/interpolate".
		const queue = await JobQueue.open(
			base,
			// What this machine does; others may do the rest.
			routes.filter(
				(route) =>
					workFor(route, means) &&
					wanted.some((start) => route.startsWith(start)),
			),
			(job, stopped) =>
				workOnJob(job, stopped, table, files, workFolder, means),
			async () => {
				await files.store.check();
				await checkRoom(folder);
			},
		);
		const jobs = new Jobs(
			base.database,
			table,
			queue,
			workFolder,
			means,
			store,
		);
		// A fault in here is logged and does not keep the server from opening.
		await jobs.#tidy();
		return jobs;
	}

	readonly answers = {
		job_create: async (order, { id }) => {
			// A server that cannot do the work itself still takes the order if another one can.
			// Both checks come before create(), so a refused order leaves the files where they
			// are.
			if (!(await this.table.offered()).includes(order.route))
				throw new CallError(503, "unavailable", "No server can do this now");
			if (needsPlan(order) && !(await this.store.hasPremium(id)))
				throw refusal("needs-plan", "Only a plan opens this");
			await this.table.create(id, order);
			return {};
		},
		job_cancel: async ({ job_id, cancel_key }, { id }) => {
			// The answer is the same whether or not a job was ended, so it does not tell whether
			// others have one with this id.
			await this.table.cancel(id, job_id, cancel_key);
			return {};
		},
		job_received: async ({ job_id }, { id }) => {
			await this.table.noteReceived(id, job_id);
			return {};
		},
	} satisfies Room["answers"];

	async close(): Promise<void> {
		clearInterval(this.#tidying);
		await this.queue.close();
	}

	documentFor({ id }: Caller, path: string): LiveDocument | undefined {
		const [, job] = jobPath.exec(path) ?? [];
		if (!job) return undefined;
		return {
			path,
			read: () => this.table.read(id, job),
			// No news means that the caller has no such job, so there is nothing to wait for
			// either.
			isLast: (news) => !news || (news as JobNews).status >= jobStatus.done,
		};
	}

	async config(): Promise<Partial<RemoteConfigValues>> {
		const { service, recogniser } = this.means;
		return {
			offered_jobs: (await this.table.offered()).join(" "),
			captions_language: service ? "" : recogniser?.language,
		};
	}

	/**
	 * Moves open and ended jobs alike. The cancelKey stays in the row, so the device that ordered
	 * a job can still cancel it.
	 */
	async joined(from: string, to: string): Promise<void> {
		await this.database
			.updateTable("jobs")
			.set({ owner: to })
			.where("owner", "=", from)
			.execute();
	}

	async #tidy(): Promise<void> {
		// Nobody waits for the calls of the timer, so an error that got out would be an unhandled
		// rejection. What was not tidied gets its next turn a minute later.
		try {
			await this.table.tidy();
			await this.#clearWorkFolder();
		} catch (error) {
			logFault(error);
		}
	}

	/** Takes away what servers have left that were killed. */
	async #clearWorkFolder(): Promise<void> {
		// A folder that cannot be read counts as empty. The names are listed before the servers
		// are asked for, so a folder made in between is not looked at. Each name is held against
		// the ids of the servers.
		const folders = await readdir(this.workFolder).catch(() => []);
		const servers = this.database.selectFrom("servers").select("id");
		const living = new Set((await servers.execute()).map(({ id }) => id));
		for (const folder of folders)
			if (!living.has(folder))
				await rm(join(this.workFolder, folder), {
					recursive: true,
					force: true,
				});
	}
}
