import { type RawBuilder, sql } from "kysely";
import type { Database } from "../database/database.ts";
import { logFault } from "../outages.ts";
import type { Room } from "../rooms.ts";

const lookAgainMs = 3600_000;

/** Who has signed up, and never confirmed the address: nobody could sign in, and nothing was left. */
export const isUnconfirmed = sql<boolean>`
	not "emailVerified" and not coalesce("isAnonymous", false) and not exists (
		select from account
		where "userId" = "user".id and "providerId" <> 'credential'
	)`;

/** Guests who have signed out never come back; of others the privacy policy says how long they may stay away. */
const isForgotten = sql<boolean>`
	"createdAt" < now() - interval '1 day' and case when "isAnonymous"
	then not exists (
		select from "session" where "userId" = "user".id
		and "updatedAt" > now() - interval '90 days'
	)
	else "createdAt" < now() - interval '7 days' and ${isUnconfirmed} end`;

/** Others have their turn between them. */
const accountsAtOnce = 200;

/** What is only kept for a time, by its table. */
const isOver: Record<string, RawBuilder<boolean>> = {
	session: sql`"expiresAt" < now()`,
	verification: sql`"expiresAt" < now()`,
	mailedLinks: sql`"sentAt" < now() - interval '1 hour'`,
	sentMails: sql`"sentAt" < now() - interval '1 hour'`,
	soundChecks: sql`"askedAt" < now() - interval '90 days'`,
};

/** Deletes the people who come back no more, with what they have left, and whatever has had its time. */
export class Forgotten implements Room {
	readonly #timer = setInterval(() => this.#look(), lookAgainMs).unref();
	#looking = Promise.resolve();
	#isClosed = false;

	constructor(private readonly database: Database) {
		this.#look();
	}

	async close(): Promise<void> {
		this.#isClosed = true;
		clearInterval(this.#timer);
		await this.#looking;
	}

	#look(): void {
		this.#looking = this.#looking
			.then(async () => {
				while (!this.#isClosed && (await this.#deleteSome()));
				for (const [table, isOld] of Object.entries(isOver))
					await sql`delete from ${sql.table(table)} where ${isOld}`.execute(
						this.database,
					);
			})
			.catch((error) => logFault("Old things could not be deleted:", error));
	}

	async #deleteSome(): Promise<boolean> {
		const { numDeletedRows } = await this.database
			.deleteFrom("user")
			.where("id", "in", (people) =>
				people
					.selectFrom("user")
					.select("id")
					.where(isForgotten)
					.limit(accountsAtOnce),
			)
			.executeTakeFirst();
		return numDeletedRows > 0;
	}
}
