import { randomBytes, randomInt } from "node:crypto";
import type { BetterAuthPlugin } from "better-auth";
import {
	APIError,
	createAuthEndpoint,
	createAuthMiddleware,
} from "better-auth/api";
import { sql } from "kysely";
import { z } from "zod";
import {
	browserHeader,
	codeLength,
	type LinkMode,
	type MailedLink,
} from "../../protocol/mailedLinks.ts";
import type { Database } from "../database/database.ts";
import { digest, digestOfAddress } from "../digest.ts";
import type { AccountMail } from "./accountMails.ts";

/** How often a browser may type a code while a mail is fresh. */
const mostTries = 5;
/** How many mails one address gets within an hour. */
const mostMails = 10;
/** For an hour, like the accounts' own tokens. */
const lifeMs = 3_600_000;

/** All that links and codes are made of: the database can't even look for some other texts. */
const mailable = /^[\w.-]+$/;

const redeeming = ["/magic-link/verify", "/verify-email", "/reset-password"];

/**
 * Links that people get by mail, and codes for whoever reads it elsewhere. Both work only
 * in the browser that had them mailed: a link that a stranger has asked for signs nobody in
 * to the stranger's account, and proves nothing of what the stranger has typed.
 */
export class MailedLinks {
	constructor(
		private readonly database: Database,
		private readonly mail: AccountMail,
	) {}

	async send(
		mode: LinkMode,
		email: string,
		token: string,
		headers: Headers | undefined,
	): Promise<void> {
		if (!(await this.#mayReach(email)))
			throw new APIError("TOO_MANY_REQUESTS", { code: "TOO_MANY_REQUESTS" });
		await this.database
			.deleteFrom("mailedLinks")
			.where("sentAt", "<", new Date(Date.now() - lifeMs))
			.execute();
		const code = String(randomInt(10 ** codeLength)).padStart(codeLength, "0");
		const id = randomBytes(24).toString("base64url");
		await this.database
			.insertInto("mailedLinks")
			.values({
				id,
				token,
				mode,
				email: email.toLowerCase(),
				code,
				browser: browserOf(headers),
			})
			.execute();
		const languages = headers?.get("accept-language") ?? "";
		await this.mail({ mode, to: email, id, code, languages });
	}

	/** Whoever asks, and however they spell it: nobody's inbox is flooded. */
	async #mayReach(email: string): Promise<boolean> {
		const recipient = digestOfAddress(email.replace(/\.(?=.*@)/g, ""));
		return this.database.transaction().execute(async (step) => {
			await sql`select pg_advisory_xact_lock(hashtext(${recipient}))`.execute(
				step,
			);
			await step
				.deleteFrom("sentMails")
				.where("sentAt", "<", new Date(Date.now() - lifeMs))
				.execute();
			const sent = await step
				.selectFrom("sentMails")
				.select("sentAt")
				.where("recipient", "=", recipient)
				.execute();
			if (sent.length >= mostMails) return false;
			await step.insertInto("sentMails").values({ recipient }).execute();
			return true;
		});
	}

	/** With the account everything goes that was mailed for it. */
	async forget(email: string): Promise<void> {
		await sql`
			with link as (
				delete from "mailedLinks" where email = ${email} returning token
			)
			delete from verification using link
			where identifier in ('magic-link:' || token, 'reset-password:' || token)
		`.execute(this.database);
	}

	/** Lets the app ask what a link is for, and guards all that redeems one. */
	readonly plugin = {
		id: "mailed-links",
		endpoints: {
			readMailedLink: createAuthEndpoint(
				"/mailed-link",
				{
					method: "POST",
					requireHeaders: true,
					body: z.object({ code: z.string().max(100) }),
				},
				async ({ body: { code }, headers, json }) => {
					const link = mailable.test(code)
						? await this.#read(code, browserOf(headers))
						: undefined;
					if (!link) throw new APIError("NOT_FOUND", { code: "INVALID_TOKEN" });
					return json(link);
				},
			),
		},
		hooks: {
			before: [
				{
					matcher: ({ path }) => redeeming.includes(path ?? ""),
					handler: createAuthMiddleware(async ({ body, query, headers }) => {
						const token = String(body?.token || query?.token);
						const isMeant =
							mailable.test(token) &&
							(await this.#fresh()
								.where("token", "=", token)
								.where("browser", "=", browserOf(headers))
								.executeTakeFirst());
						if (!isMeant)
							throw new APIError("FORBIDDEN", { code: "INVALID_TOKEN" });
					}),
				},
			],
		},
	} satisfies BetterAuthPlugin;

	#fresh() {
		return this.database
			.selectFrom("mailedLinks")
			.selectAll()
			.where("sentAt", ">", new Date(Date.now() - lifeMs));
	}

	#read(text: string, browser: string | null): Promise<MailedLink | undefined> {
		return text.length === codeLength
			? this.#readCode(text, browser)
			: this.#readLink(text, browser);
	}

	async #readLink(
		id: string,
		browser: string | null,
	): Promise<MailedLink | undefined> {
		const link = await this.#fresh().where("id", "=", id).executeTakeFirst();
		if (!link) return undefined;
		const { mode, email, token, code } = link;
		return browser && link.browser === browser
			? { mode, email, token }
			: { mode, email, code };
	}

	/** Whoever guesses runs out of tries, also when they guess at once. */
	async #readCode(
		text: string,
		browser: string | null,
	): Promise<MailedLink | undefined> {
		const links = await this.database
			.updateTable("mailedLinks")
			.set(({ eb }) => ({ tries: eb("tries", "+", 1) }))
			.where("browser", "=", browser)
			.where("tries", "<", mostTries)
			.where("sentAt", ">", new Date(Date.now() - lifeMs))
			.returningAll()
			.execute();
		const found = links.find(({ code }) => code === text);
		if (!found) return undefined;
		const { mode, email, token } = found;
		return { mode, email, token };
	}
}

function browserOf(headers: Headers | undefined): string | null {
	const secret = headers?.get(browserHeader);
	return secret ? digest(secret) : null;
}
