import { type RawBuilder, sql } from "kysely";
import {
	type JobFile,
	type JobNews,
	type JobOrder,
	type JobRoute,
	jobKindOf,
	jobKinds,
	jobStatus,
	resultKeptDays,
	tooManyJobs,
} from "../../protocol/jobs.ts";
import { CallError } from "../calls/callError.ts";
import { type Entry, giveBack, take } from "../credits/ledger.ts";
import type { Database } from "../database/database.ts";
import { tellChange } from "../documents/liveDocuments.ts";
import type { PeoplesFiles } from "../files/peoplesFiles.ts";
import { tell } from "../notices/notice.ts";
import type { Store } from "../store/store.ts";
import { type Job, type Lane, tellOfEnd, tellOfWork } from "./jobQueue.ts";

/** So many of an account's jobs may wait or be worked on. */
const mostOpenJobs = 50;

/** What nobody could do ends after so many days, and a result goes as long after a phone has got it. */
const usualDays = 7;

export class ShortOfCredits extends Error {}
export class DearerThanAgreed extends Error {}

/** A part of a film comes with pictures that others are built on: they cost nothing. */
const unaskedSec = 0.3;

/** How each job stands. It ends once, and what it was given goes with that. */
export class JobTable {
	constructor(
		private readonly database: Database,
		private readonly files: PeoplesFiles,
		private readonly store: Store,
	) {}

	/** Takes over the files that its owner has sent for it; whoever asks twice gets one job. */
	create(owner: string, order: JobOrder): Promise<void> {
		return this.database.transaction().execute(async (step) => {
			// One order of an account at a time.
			await sql`select from "user" where id = ${owner} for no key update`.execute(
				step,
			);
			const { job_id: id, route, cancel_key, price, ...said } = order;
			const known = await step
				.selectFrom("jobs")
				.select("owner")
				.where("id", "=", id)
				.executeTakeFirst();
			if (known?.owner === owner) return;
			// Whether others have such a job is not told. A template's files go by its id, which everybody knows.
			if (known || (await isTemplate(step, id)))
				throw new CallError(404, "not-found", "Choose another id");
			await checkShare(step, owner);
			const options: Record<string, unknown> = { ...said };
			const inputs: Record<string, string> = {};
			for (const file of Object.keys(jobKinds[route].files) as JobFile[]) {
				const path = said[`path_in_${file}`];
				const key = await this.files.take(step, owner, path, id);
				if (!key) throw new CallError(404, "not-found", `There is no ${path}`);
				inputs[file] = key;
				delete options[`path_in_${file}`];
			}
			await this.files.checkRoomForResult(step, owner, id);
			await step
				.insertInto("jobs")
				.values({
					id,
					owner,
					person: sql<string>`coalesce((
						select 'guests of ' || network from guests where id = ${owner}
					), ${owner})`,
					route,
					cancelKey: cancel_key,
					agreedPrice: price,
					options: JSON.stringify(options),
					inputs: JSON.stringify(inputs),
					lane: firstLaneOf(route),
				})
				.returning(tellOfWork.as("told"))
				.execute();
		});
	}

	/** How a job of this owner stands; nothing for those of others. */
	async read(owner: string, id: string): Promise<JobNews | undefined> {
		const job = await this.database
			.selectFrom("jobs")
			.select(["status", "progress", "result", "atService"])
			.where("id", "=", id)
			.where("owner", "=", owner)
			.executeTakeFirst();
		if (!job) return undefined;
		const { result, atService, ...news } = job;
		if (!result) return atService === null ? news : { ...news, is_spent: true };
		return { ...news, download_url: await this.files.store.addressOf(result) };
	}

	/** Answers whose it is now; nothing when it is no more for this turn to work on. */
	async report(job: Job, progress: number): Promise<string | undefined> {
		const told = await this.database
			.updateTable("jobs")
			.set({ progress, changedAt: sql`now()` })
			.where("id", "=", job.id)
			.where(isTurn(job))
			.returning(["owner", tellChange(pathOf(job.id)).as("told")])
			.executeTakeFirst();
		return told?.owner;
	}

	/**
	 * Notes what a service has begun for it: whoever goes on with the job finds that, and whoever
	 * cancels it pays. False when the job is no more for this turn to work on.
	 */
	async noteAtService(job: Job, atService: string | null): Promise<boolean> {
		const told = await this.database
			.updateTable("jobs")
			.set({ atService })
			.where("id", "=", job.id)
			.where(isTurn(job))
			.returning(tellChange(pathOf(job.id)).as("told"))
			.executeTakeFirst();
		return told !== undefined;
	}

	/** Lets it wait for a place among long work. */
	async moveToLong(job: Job): Promise<void> {
		await this.database
			.updateTable("jobs")
			.set({ lane: "long", server: null, status: jobStatus.created })
			.where("id", "=", job.id)
			.where(isTurn(job))
			.returning([tellChange(pathOf(job.id)).as("told"), tellOfWork.as("work")])
			.execute();
	}

	/**
	 * Takes what the work costs, once; it comes back unless there is a result, or it is cancelled
	 * at a service. Whoever has agreed to less than that gets none.
	 */
	async charge(
		{ id, route, agreedPrice }: Job,
		seconds: number,
	): Promise<void> {
		const least = await this.store.priceOf(route, seconds - unaskedSec);
		const agreed = agreedPrice ?? least;
		if (least > agreed) throw new DearerThanAgreed();
		// The app has measured what was asked for: what it says within that holds.
		const price = Math.min(agreed, await this.store.priceOf(route, seconds));
		if (!price) return;
		await this.database.transaction().execute(async (step) => {
			const job = await step
				.selectFrom("jobs")
				.select(["payment", "owner", "route"])
				.where("id", "=", id)
				.where("status", "<", jobStatus.done)
				.forUpdate()
				.executeTakeFirst();
			if (job && !(await take(step, entryOf(job), price)))
				throw new ShortOfCredits();
		});
	}

	/** With a result it is done; unless it had ended already, or is worked on anew. */
	async finish(
		job: Job,
		end: { status: number } | { result: string },
	): Promise<boolean> {
		const { status, result } = {
			status: jobStatus.done,
			result: null,
			...end,
		};
		return this.#end(job.id, status, result, isTurn(job));
	}

	/** For its owner, or for the device that has ordered it, whoever uses that by now. */
	async cancel(owner: string, id: string, key?: string): Promise<void> {
		const isTheirs = sql<boolean>`(owner = ${owner}
			or "cancelKey" = ${key ?? null}::uuid)`;
		await this.#end(id, jobStatus.cancelled, null, isTheirs);
	}

	/** The phone that wanted it has got the result. */
	async noteReceived(owner: string, id: string): Promise<void> {
		await this.database
			.updateTable("jobs")
			.set({ isReceived: true, changedAt: sql`now()` })
			.where("id", "=", id)
			.where("owner", "=", owner)
			.where("status", ">=", jobStatus.done)
			.execute();
	}

	async #end(
		id: string,
		status: number,
		result: string | null,
		condition: RawBuilder<boolean>,
	): Promise<boolean> {
		const hasEnded = await this.database.transaction().execute(async (step) => {
			const job = await step
				.updateTable("jobs")
				.set({ status, result, server: null, changedAt: sql`now()` })
				.where("id", "=", id)
				.where("status", "<", jobStatus.done)
				.where(condition)
				.returning(["payment", "owner", "route", "atService"])
				.returning([
					tellChange(sql`'jobs/' || id`).as("told"),
					tellOfEnd(sql`id::text`).as("end"),
				])
				.executeTakeFirst();
			if (!job) return false;
			// Services want to be paid for what they have begun, whoever still wants it.
			const isSpent = status === jobStatus.cancelled && job.atService !== null;
			if (!result && !isSpent) await giveBack(step, entryOf(job));
			await this.files.discard(step, [id], result ? [result] : []);
			if (status !== jobStatus.cancelled)
				await tell(step, job.owner, {
					kind: result ? "jobDone" : "jobFailed",
					job: id,
				});
			return true;
		});
		this.files.clearAway();
		return hasEnded;
	}

	/** Ends what nobody could do, and forgets old results. */
	async tidy(): Promise<void> {
		const isOld = sql<boolean>`"changedAt" < now() - interval '1 day'
			* case when status < ${jobStatus.done} or "isReceived"
				then ${usualDays}::integer else ${resultKeptDays}::integer end`;
		const waiting = await this.database
			.selectFrom("jobs")
			.select("id")
			.where("status", "<", jobStatus.done)
			.where(isOld)
			.execute();
		for (const { id } of waiting)
			await this.#end(id, jobStatus.tookTooLong, null, isOld);
		await this.database.transaction().execute(async (step) => {
			const old = await step
				.deleteFrom("jobs")
				.where("status", ">=", jobStatus.done)
				.where(isOld)
				.returning("id")
				.execute();
			await this.files.discard(
				step,
				old.map(({ id }) => id),
			);
		});
	}

	/** What the servers that live can do together. */
	async offered(): Promise<JobRoute[]> {
		const servers = await this.database
			.selectFrom("servers")
			.select("routes")
			.execute();
		return servers.flatMap(({ routes }) => routes);
	}
}

/** What may be quick has to show that. */
function firstLaneOf(route: JobRoute): Lane {
	const { lane } = jobKindOf(route);
	return typeof lane === "object" ? "quick" : lane;
}

const pathOf = (id: string) => `jobs/${id}`;

const entryOf = ({
	payment,
	owner,
	route,
}: Pick<Job, "payment" | "owner" | "route">): Entry => ({
	owner,
	reason: "job",
	request: payment,
	subject: route,
});

const isTurn = ({ server, turn }: Job) =>
	sql<boolean>`server = ${server} and turn = ${turn}`;

async function isTemplate(step: Database, id: string): Promise<boolean> {
	const found = step.selectFrom("templates").select("id").where("id", "=", id);
	return Boolean(await found.executeTakeFirst());
}

async function checkShare(step: Database, owner: string): Promise<void> {
	const { open } = await step
		.selectFrom("jobs")
		.select(({ fn }) => fn.countAll<string>().as("open"))
		.where("owner", "=", owner)
		.where("status", "<", jobStatus.done)
		.executeTakeFirstOrThrow();
	if (Number(open) >= mostOpenJobs)
		throw new CallError(429, tooManyJobs, "Wait until some jobs have ended");
}
