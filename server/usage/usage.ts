/*
 * Takes usage reports by POST and shows what was gathered to the operator by any other method. A
 * report passes the limits of its network, then the schema, then loses the ids of private
 * templates, and only after that is it stored and, if a measuring service is set, passed on.
 * Counts per network live in memory and are cleared by timers, while another timer deletes rows
 * older than 90 days.
 */
import { createHash } from "node:crypto";
import type { IncomingMessage, ServerResponse } from "node:http";
import { sql } from "kysely";
import {
	type Crash,
	type UsageReport,
	usagePath,
} from "../../protocol/usage.ts";
import { clientHeader } from "../accounts/accounts.ts";
import { readBody } from "../calls/readBody.ts";
import { storableJson } from "../calls/storableJson.ts";
import type { Database } from "../database/database.ts";
import { isOperator } from "../operator/isOperator.ts";
import { logFault } from "../outages.ts";
import type { Room } from "../rooms.ts";
import type { Settings } from "../settings.ts";
import { uuid } from "../uuid.ts";
import { passOn } from "./passOn.ts";
import { Sources } from "./sources.ts";
import { usageReport } from "./usageReport.ts";

const minuteMs = 60_000;
/** From one network in a minute, and as text in a day: many phones may share it. */
const mostReports = 120;
/**
 * Compared with the length of a string, so these are UTF-16 units and not bytes.
 */
const mostLetters = 20_000_000;
const dayMs = 24 * 3600_000;
const tidyMs = 6 * 3600_000;
/**
 * The shared pattern is only a part for others, without anchors; here the whole value has to fit.
 */
const isId = new RegExp(`^${uuid}$`);
/**
 * The database works this out anew in each query, by the same clock that sets the times of the
 * rows.
 */
const tooOld = sql<Date>`now() - interval '90 days'`;

/** What people let the makers know: what broke, and what was used. `npm run usage` shows it. */
export class Usage implements Room {
	readonly addresses = {
		[usagePath]: (request: IncomingMessage, response: ServerResponse) =>
			request.method === "POST"
				? this.#take(request, response)
				: this.#show(request, response),
	};

	readonly #sources: Sources;
	readonly #timers: NodeJS.Timeout[];
	/** How many reports came from where, this minute. */
	readonly #reports = new Map<string, number>();
	/** And how long they were, this day. */
	readonly #letters = new Map<string, number>();

	constructor(
		private readonly database: Database,
		private readonly settings: Settings,
	) {
		this.#sources = new Sources(settings.app);
		const tidy = () => void this.#tidy().catch(logFault);
		// None of these timers keeps the process alive by itself.
		this.#timers = [
			setInterval(() => this.#reports.clear(), minuteMs).unref(),
			setInterval(() => this.#letters.clear(), dayMs).unref(),
			setInterval(tidy, tidyMs).unref(),
		];
		// Also at the start, or a server that restarts more often than every six hours would never
		// tidy.
		tidy();
	}

	/**
	 * Stops the timers only; the database belongs to whoever passed it in.
	 */
	async close(): Promise<void> {
		for (const timer of this.#timers) clearInterval(timer);
	}

	async #take(
		request: IncomingMessage,
		response: ServerResponse,
	): Promise<void> {
		const network = String(request.headers[clientHeader]);
		const count = (this.#reports.get(network) ?? 0) + 1;
		// Counted before the body is awaited, so that reports arriving together see each other: of
		// 200 at once, 120 get through. Refused ones count too.
		this.#reports.set(network, count);
		const text = (await readBody(request)) ?? "";
		const letters = (this.#letters.get(network) ?? 0) + text.length;
		if (count > mostReports || letters > mostLetters)
			return void response.writeHead(429).end();
		// Nothing is awaited since the old sum was read, so no other report's letters get lost.
		// Those refused by a limit don't add to it, but malformed ones do.
		this.#letters.set(network, letters);
		const report = usageReport.safeParse(parsed(storableJson(text)));
		if (!report.success) return void response.writeHead(422).end();
		// Changes the report in place, and so has to come before both storing and passing on.
		await this.#hidePrivate(report.data);
		await this.#keep(report.data);
		response.writeHead(204).end();
		const { measuring } = this.settings;
		// The phone has its answer by now, so a failure here is only logged. A report with nothing
		// but crashes isn't passed on.
		if (measuring && report.data.events.length)
			passOn(measuring, report.data).catch(console.error);
	}

	/** Which of their own templates somebody opens is nobody's business. */
	async #hidePrivate({ events }: UsageReport): Promise<void> {
		// Events without this parameter drop out; numbers are allowed as values, hence the
		// conversion to text.
		const named = events.flatMap(({ parameters }) => parameters.tid ?? []);
		const ids = named.map(String).filter((tid) => isId.test(tid));
		// An empty list would make "in ()", which PostgreSQL doesn't accept.
		const hidden = ids.length
			? await this.database
					.selectFrom("templates")
					.select("id")
					.where("id", "in", ids)
					.where("status", "!=", "approved")
					.execute()
			: [];
		// An id that no template has stays, as does that of an approved one.
		for (const { parameters } of events)
			if (hidden.some(({ id }) => id === parameters.tid)) delete parameters.tid;
	}

	async #keep(report: UsageReport): Promise<void> {
		const { phone, version, tier = null, events, crashes } = report;
		// An insert needs at least one row. Times are counted back from the database's clock, so a
		// wrong clock on the phone does no harm: an "ago" of 60 is a minute before now.
		if (events.length)
			await this.database
				.insertInto("usageEvents")
				.values(
					events.map(({ name, parameters, ago }) => ({
						phone,
						version,
						tier,
						name,
						parameters: JSON.stringify(parameters),
						at: sql<Date>`now() - interval '1 second' * ${ago}`,
					})),
				)
				.execute();
		// The frames of all crashes are looked up in one go. The places come back in the same
		// order and number, so each crash takes its share from the front: with 2 and 3 frames, the
		// first two and then the next three.
		const frames = crashes.flatMap((crash) => crash.frames);
		const places = await this.#sources.read(frames);
		for (const crash of crashes)
			await this.#keepCrash(
				crash,
				places.splice(0, crash.frames.length),
				report,
			);
	}

	/** The same one is kept once, with how often it came and what led to it last. */
	async #keepCrash(
		{ kind, steps, count }: Crash,
		places: readonly string[],
		{ version, browser }: UsageReport,
	): Promise<void> {
		// Written by the insert and by the update alike.
		const latest = {
			version,
			browser,
			steps: JSON.stringify(steps),
			lastAt: sql<Date>`now()`,
		};
		// The id is made of the kind and the translated places, so crashes from different versions
		// or browsers meet in one row when these agree. Counts add up, 3 and 3 to 6, and stop at a
		// thousand million.
		await this.database
			.insertInto("crashes")
			.values({
				id: createHash("sha256")
					.update([kind, ...places].join("\n"))
					.digest("hex"),
				kind,
				places: places.join("\n"),
				count,
				...latest,
			})
			.onConflict((known) =>
				known.column("id").doUpdateSet({
					...latest,
					count: sql`least(crashes.count + ${count}::bigint, 1000000000)`,
				}),
			)
			.execute();
	}

	async #show(
		request: IncomingMessage,
		response: ServerResponse,
	): Promise<void> {
		if (!isOperator(request, this.settings.secret))
			return void response.writeHead(403).end();
		// The latest 200 crashes, and the 1000 most frequent pairs of name and parameters. Three
		// taps by one paying phone give a count of 3, but 1 for both phones and proPhones.
		const [crashes, events] = await Promise.all([
			this.database
				.selectFrom("crashes")
				.selectAll()
				.orderBy("lastAt", "desc")
				.limit(200)
				.execute(),
			this.database
				.selectFrom("usageEvents")
				.select(({ fn }) => [
					"name",
					"parameters",
					fn.countAll<number>().as("count"),
					fn.count<number>("phone").distinct().as("phones"),
					fn
						.count<number>("phone")
						.distinct()
						.filterWhere("tier", "=", "pro")
						.as("proPhones"),
				])
				.groupBy(["name", "parameters"])
				.orderBy("count", "desc")
				.limit(1000)
				.execute(),
		]);
		response
			.writeHead(200, { "content-type": "application/json" })
			.end(JSON.stringify({ crashes, events }));
	}

	/**
	 * A crash goes by when it last came, so one that keeps coming back stays.
	 */
	async #tidy(): Promise<void> {
		await this.database
			.deleteFrom("usageEvents")
			.where("at", "<", tooOld)
			.execute();
		await this.database
			.deleteFrom("crashes")
			.where("lastAt", "<", tooOld)
			.execute();
	}
}

/**
 * Text that isn't JSON gives undefined, which the schema refuses like any other wrong report.
 */
function parsed(text = ""): unknown {
	try {
		return JSON.parse(text);
	} catch {
		return undefined;
	}
}
