/*
 * Answers /api/moderate for whoever sends the key that operatorKey derives from the secret. The
 * key is checked first, then the body is parsed by the order schema; an approval or rejection is
 * written before the row is read back for the answer. What it decides is kept in the templates
 * table alone.
 */
import { createHmac, timingSafeEqual } from "node:crypto";
import type { IncomingMessage, ServerResponse } from "node:http";
import { z } from "zod";
import { readBody } from "../calls/readBody.ts";
import type { Database } from "../database/database.ts";
import type { Room } from "../rooms.ts";
import type { Settings } from "../settings.ts";

const order = z.discriminatedUnion("action", [
	z.strictObject({ action: z.literal("list") }),
	z.strictObject({
		action: z.enum(["show", "approve", "reject"]),
		tid: z.uuid(),
	}),
]);

/**
 * Lets the operator decide what everybody sees, by `npm run moderate`: whoever knows the
 * server's secret is the operator.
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
		if (!this.#isOperator(request)) return void send(403, null);
		const body = await readBody(request);
		// An empty body becomes null, which no variant of the order matches, so it ends in 422.
		const asked = order.safeParse(JSON.parse(body || "null"));
		if (!asked.success) return void send(422, null);
		if (asked.data.action === "list") return void send(200, await this.#list());
		const { action, tid } = asked.data;
		if (action !== "show")
			await this.database
				.updateTable("templates")
				.set({ status: action === "approve" ? "approved" : "rejected" })
				.where("id", "=", tid)
				// What somebody keeps for themselves is nobody's business.
				.where("status", "<>", "private")
				.execute();
		// Read after the update, so the answer holds the new status, or still "private" where
		// nothing was changed.
		const found = await this.#templates().where("id", "=", tid).execute();
		send(found.length ? 200 : 404, found[0] ?? null);
	}

	#templates() {
		return this.database
			.selectFrom("templates")
			.select(["id", "name", "description", "owner", "status", "facts"])
			.select(["likes", "createdAt"]);
	}

	/**
	 * The oldest come first, 100 at most; later ones move up as those are decided.
	 */
	#list() {
		return this.#templates()
			.where("status", "=", "pending")
			.orderBy("createdAt")
			.limit(100)
			.execute();
	}

	#isOperator(request: IncomingMessage): boolean {
		const given = Buffer.from(String(request.headers.authorization));
		const right = Buffer.from(`Bearer ${operatorKey(this.settings.secret)}`);
		// timingSafeEqual throws on buffers of unequal length, so the lengths are compared first.
		// A missing header becomes the text "undefined" and fails here.
		return given.length === right.length && timingSafeEqual(given, right);
	}
}

export const operatorKey = (secret: string) =>
	createHmac("sha256", secret).update("moderate").digest("hex");
