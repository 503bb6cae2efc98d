import { mkdir, mkdtemp, readdir, rm } from "node:fs/promises";
import { join } from "node:path";
import {
	creditsFor,
	type JobNews,
	type JobRoute,
	jobKindOf,
	jobKinds,
	jobStatus,
} from "../../protocol/jobs.ts";
import type { RemoteSwitch } from "../../protocol/remoteConfig.ts";
import type { Caller } from "../accounts/accounts.ts";
import { CallError } from "../calls/callError.ts";
import type { Credits } from "../credits/credits.ts";
import type { OpenDatabase } from "../database/database.ts";
import type { LiveDocument } from "../documents/liveDocuments.ts";
import type { PeoplesFiles } from "../files/peoplesFiles.ts";
import type { Room } from "../rooms.ts";
import { type Job, JobQueue, type Lane, memoryShare } from "./jobQueue.ts";
import { JobTable, ShortOfCredits } from "./jobTable.ts";
import type { Film } from "./openFilm.ts";
import type { Photo } from "./openPhoto.ts";
import { hasPrograms, ProgramError, type Surroundings } from "./runProgram.ts";
import { type OpenJob, open, workFor } from "./work.ts";

const routes = Object.keys(jobKinds) as JobRoute[];

/** Only work counts, not waiting. What is not that quick after all goes among the long. */
const longestMs: Record<Lane, number> = {
	quick: 2 * 60_000,
	long: 30 * 60_000,
};
/** What takes its server down each time has to end some day. */
const mostTurns = 20;
/** A part of a film comes with pictures that others are built on: they cost nothing. */
const unaskedSec = 0.2;
const niceness: Record<Lane, number> = { quick: 5, long: 15 };

/** What the server works out for people. */
export class Jobs implements Room {
	readonly #table: JobTable;
	#queue: JobQueue | undefined;
	#tidying: NodeJS.Timeout | undefined;

	readonly answers = {
		job_create: async (order, { id }) => {
			if (!(await this.#table.offered()).includes(order.route))
				throw new CallError(503, "unavailable", "No server can do this now");
			await this.#table.create(id, order);
			return {};
		},
		job_cancel: async ({ job_id }, { id }) => {
			await this.#table.cancel(id, job_id);
			return {};
		},
	} satisfies Room["answers"];

	private constructor(
		private readonly base: OpenDatabase,
		private readonly files: PeoplesFiles,
		credits: Credits,
		/** Where programs write, on this machine. */
		private readonly workFolder: string,
	) {
		this.#table = new JobTable(base.database, files, credits);
	}

	static async open(
		base: OpenDatabase,
		files: PeoplesFiles,
		credits: Credits,
		workFolder: string,
	): Promise<Jobs> {
		const jobs = new Jobs(base, files, credits, workFolder);
		const canWork = await hasPrograms("ffmpeg", "ffprobe");
		jobs.#queue = await JobQueue.open(
			base,
			canWork ? routes.filter(workFor) : [],
			(job, stopped) => jobs.#work(job, stopped),
		);
		const tidy = () => jobs.#tidy().catch(console.error);
		jobs.#tidying = setInterval(tidy, 60_000).unref();
		await tidy();
		return jobs;
	}

	async close(): Promise<void> {
		clearInterval(this.#tidying);
		await this.#queue?.close();
	}

	documentFor({ id }: Caller, path: string): LiveDocument | undefined {
		const [, job] = /^jobs\/([\da-f-]{36})$/.exec(path) ?? [];
		if (!job) return undefined;
		return {
			path,
			read: () => this.#table.read(id, job),
			isLast: (news) => !news || (news as JobNews).status >= jobStatus.done,
		};
	}

	async missing(): Promise<RemoteSwitch[]> {
		const offered = await this.#table.offered();
		return routes
			.filter((route) => !offered.includes(route))
			.flatMap((route) => jobKindOf(route).switch ?? []);
	}

	async joined(from: string, to: string): Promise<void> {
		await this.base.database
			.updateTable("jobs")
			.set({ owner: to })
			.where("owner", "=", from)
			.execute();
	}

	async #work(job: Job, stopped: AbortSignal): Promise<void> {
		const table = this.#table;
		const parent = join(this.workFolder, job.server as string);
		await mkdir(parent, { recursive: true });
		const folder = await mkdtemp(join(parent, "job-"));
		const limit = AbortSignal.timeout(longestMs[job.lane]);
		const signal = AbortSignal.any([stopped, limit]);
		let isOpen = false;
		try {
			if (job.turn > mostTurns) throw new Error("It was begun too often");
			const output = `result.${jobKindOf(job.route).result}`;
			const surroundings = { folder, signal, niceness: niceness[job.lane] };
			const files = await this.#openFiles(job, surroundings);
			isOpen = true;
			const seconds = Object.values(files).reduce(
				(sum, file) => sum + ("seconds" in file ? file.seconds : 0),
				0,
			);
			await table.charge(job, creditsFor(job.route, seconds - unaskedSec));
			if (job.lane === "quick" && isLong(job.route, seconds))
				return await table.moveToLong(job);
			await workFor(job.route)?.({
				...surroundings,
				files: files as OpenJob["files"],
				options: job.options as OpenJob["options"],
				output,
				memory: memoryShare,
				onProgress: reportNowAndThen((share) => table.report(job, share)),
			});
			const owner = await table.report(job, 1);
			if (!owner) return;
			const result = `jobs/${job.id}/${job.turn}`;
			await this.files.keep(result, owner, join(folder, output), job.id);
			await table.finish(job, { result });
		} catch (error) {
			// It has ended, or another server begins it anew.
			if (stopped.aborted) return;
			if (limit.aborted && job.lane === "quick") return table.moveToLong(job);
			const status = limit.aborted ? jobStatus.tookTooLong : statusAfter(error);
			const hasEnded = await table.finish(job, { status });
			// What was sent may be to blame, or how it was worked on.
			if (hasEnded && (isOpen || status === jobStatus.failed))
				console.error(`${job.route} ended with ${status}:`, error);
		} finally {
			await rm(folder, { recursive: true, force: true });
		}
	}

	/** Each in a folder of its own, by whatever name. */
	async #openFiles(
		job: Job,
		surroundings: Surroundings,
	): Promise<Record<string, Film | Photo>> {
		const files = Object.entries(jobKindOf(job.route).files).map(
			async ([name, kind]) => {
				const folder = join(surroundings.folder, name);
				await mkdir(folder);
				const key = job.inputs[name] as string;
				const path = await this.files.store.openIn(folder, key);
				return [name, await open[kind](path, surroundings)] as const;
			},
		);
		return Object.fromEntries(await Promise.all(files));
	}

	async #tidy(): Promise<void> {
		await this.#table.tidy();
		// What servers have left that were killed.
		const left = await readdir(this.workFolder).catch(() => []);
		const living = await this.base.database
			.selectFrom("servers")
			.select("id")
			.execute();
		for (const name of left)
			if (!living.some(({ id }) => id === name))
				await rm(join(this.workFolder, name), { recursive: true, force: true });
	}
}

function isLong(route: JobRoute, seconds: number): boolean {
	const { lane } = jobKindOf(route);
	return typeof lane === "object" && seconds > lane.quickSec;
}

/** More often than once a second nobody wants to know. */
function reportNowAndThen(
	report: (share: number) => Promise<unknown>,
): (share: number) => void {
	let reportedAt = Date.now();
	return (share) => {
		if (Date.now() - reportedAt < 1000) return;
		reportedAt = Date.now();
		report(share).catch(console.error);
	};
}

function statusAfter(error: unknown): number {
	if (error instanceof ShortOfCredits) return jobStatus.shortOfCredits;
	return error instanceof ProgramError ? jobStatus.badInput : jobStatus.failed;
}
