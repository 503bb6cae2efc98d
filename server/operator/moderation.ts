import type { IncomingMessage, ServerResponse } from "node:http";
import { type RawBuilder, sql } from "kysely";
import { z } from "zod";
import { lookParameter } from "../../protocol/templates/templates.ts";
import { readBody } from "../calls/readBody.ts";
import type { Database } from "../database/database.ts";
import { tell } from "../notices/notice.ts";
import type { Room } from "../rooms.ts";
import type { Settings } from "../settings.ts";
import { isLookKey, isOperator, lookKey } from "./isOperator.ts";

const pictures = "/api/moderate/pictures/";
const perPage = 100;

/** Of one network there is one. */
const voice = sql`coalesce(network, owner)`;

const order = z.discriminatedUnion("action", [
	z.strictObject({
		action: z.literal("list"),
		page: z.int().min(1).max(1e6).default(1),
	}),
	z.strictObject({
		action: z.enum(["show", "approve", "reject", "close"]),
		id: z.string().regex(/^[\w-]{1,50}$/),
	}),
]);

/**
 * Lets the operator decide what everybody sees, and read what people report, by
 * `npm run moderate`.
 */
export class Moderation implements Room {
	constructor(
		private readonly database: Database,
		private readonly settings: Pick<Settings, "secret" | "address">,
	) {}

	readonly addresses = {
		[pictures]: (request: IncomingMessage, response: ServerResponse) =>
			this.#sendPicture(request, response),
		"/api/moderate": (request: IncomingMessage, response: ServerResponse) =>
			this.#answer(request, response),
	};

	async #answer(
		request: IncomingMessage,
		response: ServerResponse,
	): Promise<void> {
		const send = (status: number, answer: unknown) =>
			response
				.writeHead(status, { "content-type": "application/json" })
				.end(JSON.stringify(answer));
		if (!isOperator(request, this.settings.secret)) return void send(403, null);
		const body = await readBody(request);
		const asked = order.safeParse(JSON.parse(body || "null"));
		if (!asked.success) return void send(422, null);
		if (asked.data.action === "list")
			return void send(200, await this.#list(asked.data.page));
		const { action, id } = asked.data;
		if (action === "close") await this.#close(id);
		else if (action !== "show") await this.#decide(id, action === "approve");
		const template = await this.#templates()
			.select(["film", "files"])
			.where(named(id))
			.executeTakeFirst();
		const report = await this.#reports().where(named(id)).executeTakeFirst();
		const found =
			(template && this.#withLook(template)) ??
			(report && this.#withPicture(report)) ??
			(await this.#people().where("user.id", "=", id).executeTakeFirst());
		send(found || action === "close" ? 200 : 404, found ?? null);
	}

	/** Of a template, or of what somebody tells of themselves: that is either fine or goes. */
	async #decide(id: string, isFine: boolean): Promise<void> {
		const status = isFine ? "approved" : "rejected";
		await this.database.transaction().execute(async (step) => {
			const template = await step
				.updateTable("templates")
				.set({ status })
				.where(named(id))
				// What somebody keeps for themselves is nobody's business.
				.where("status", "not in", ["private", status])
				.returning("owner")
				.executeTakeFirst();
			if (template)
				await tell(step, template.owner, { kind: status, template: id });
		});
		if (!isFine)
			await this.database
				.updateTable("people")
				.set({ name: "", line: "", photoId: null, photo: null })
				.where("owner", "=", id)
				.execute();
		await this.database
			.deleteFrom("reports")
			.where(sql<boolean>`${id} in (template::text, person)`)
			.execute();
	}

	async #close(report: string): Promise<void> {
		await this.database.deleteFrom("reports").where(named(report)).execute();
	}

	#templates() {
		return this.database
			.selectFrom("templates")
			.select(["id", "name", "description", "owner", "status", "facts"])
			.select(["likes", "createdAt", "madeOf"])
			.select(
				sql<string | null>`(
					select owner from templates other where other.id = templates."madeOf"
				)`.as("madeOfOwner"),
			);
	}

	#people() {
		return this.database
			.selectFrom("user")
			.leftJoin("people", "people.owner", "user.id")
			.where("isAnonymous", "is not", true)
			.select(["user.id as person", "photoId"])
			.select(sql<string>`coalesce(people.name, '')`.as("name"))
			.select(sql<string>`coalesce(line, '')`.as("line"));
	}

	#reports() {
		return this.database
			.selectFrom("reports")
			.selectAll()
			.select(
				sql<number>`(
					select count(distinct ${voice}) from reports other
					where other.template = reports.template
					or other.person = reports.person
				)::integer`.as("voices"),
			);
	}

	/** First what each has to say first: nobody hides the others behind their own. */
	async #list(page: number) {
		const first = (page - 1) * perPage;
		const turn = (whose: RawBuilder<unknown>) =>
			sql`row_number() over (partition by ${whose} order by "createdAt")`;
		const [templates, reports, waiting] = await Promise.all([
			this.#templates()
				.where("status", "=", "pending")
				.orderBy(turn(sql`owner`))
				.orderBy("createdAt")
				.offset(first)
				.limit(perPage)
				.execute(),
			this.#reports()
				.orderBy(turn(voice))
				.orderBy("createdAt")
				.offset(first)
				.limit(perPage)
				.execute(),
			sql<{ templates: number; reports: number }>`select
				(select count(*)::integer from templates where status = 'pending')
					as templates,
				(select count(*)::integer from reports) as reports
			`.execute(this.database),
		]);
		return {
			templates: templates.map((template) => this.#withLook(template)),
			reports: reports.map(({ log, ...report }) => this.#withPicture(report)),
			waiting: waiting.rows[0],
		};
	}

	/** With an address where it opens as it will for everybody. */
	#withLook<Template extends { id: string }>(template: Template) {
		const look = new URL(this.settings.address);
		const key = lookKey(this.settings.secret, template.id);
		look.searchParams.set(lookParameter, `${template.id}.${key}`);
		return { ...template, look };
	}

	#withPicture<Report extends { id: string; picture: string | null }>(
		report: Report,
	) {
		const key = lookKey(this.settings.secret, report.id);
		const address = `${pictures}${report.id}.${key}`;
		return { ...report, picture: report.picture && address };
	}

	async #sendPicture(
		{ url = "" }: IncomingMessage,
		response: ServerResponse,
	): Promise<void> {
		const [id = "", key] = url.slice(pictures.length).split(".");
		const found = isLookKey(this.settings.secret, id, key)
			? await this.#reports().where(named(id)).executeTakeFirst()
			: undefined;
		if (!found?.picture) response.writeHead(404).end();
		else
			response
				.writeHead(200, { "content-type": "image/jpeg" })
				.end(Buffer.from(found.picture, "base64"));
	}
}

const named = (id: string) => sql<boolean>`id::text = ${id}`;
