import type { IncomingMessage, ServerResponse } from "node:http";
import { sql } from "kysely";
import { z } from "zod";
import { readBody } from "../calls/readBody.ts";
import type { Database } from "../database/database.ts";
import { tell } from "../notices/notice.ts";
import type { Room } from "../rooms.ts";
import type { Settings } from "../settings.ts";
import { isOperator } from "./isOperator.ts";

const order = z.discriminatedUnion("action", [
	z.strictObject({ action: z.literal("list") }),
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
		private readonly settings: Pick<Settings, "secret">,
	) {}

	readonly addresses = {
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
		if (asked.data.action === "list") return void send(200, await this.#list());
		const { action, id } = asked.data;
		if (action === "close") await this.#close(id);
		else if (action !== "show") await this.#decide(id, action === "approve");
		const found =
			(await this.#templates().where(named(id)).executeTakeFirst()) ??
			(await this.#reports().where(named(id)).executeTakeFirst()) ??
			(await this.#people().where("owner", "=", id).executeTakeFirst());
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
			.select(["likes", "createdAt"]);
	}

	#people() {
		return this.database
			.selectFrom("people")
			.select(["owner as person", "name", "line", "photoId"]);
	}

	#reports() {
		return this.database.selectFrom("reports").selectAll();
	}

	async #list() {
		const [templates, reports] = await Promise.all([
			this.#templates()
				.where("status", "=", "pending")
				.orderBy("createdAt")
				.limit(100)
				.execute(),
			this.#reports().orderBy("createdAt").limit(100).execute(),
		]);
		return { templates, reports: reports.map(({ log, ...report }) => report) };
	}
}

const named = (id: string) => sql<boolean>`id::text = ${id}`;
