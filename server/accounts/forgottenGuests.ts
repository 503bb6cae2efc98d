import { sql } from "kysely";
import type { Database } from "../database/database.ts";
import type { Room } from "../rooms.ts";

const lookAgainMs = 3600_000;
/** Those who have signed out never come back; of others the privacy policy says how long they may stay away. */
const isForgotten = sql<boolean>`
	"isAnonymous" and "createdAt" < now() - interval '1 day' and not exists (
		select from "session" where "userId" = "user".id
		and "updatedAt" > now() - interval '90 days'
	)`;
/** Others have their turn between them. */
const atOnce = 200;

/** Deletes the guests who come back no more; what they have left goes with them. */
export class ForgottenGuests implements Room {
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
			})
			.catch((error) => console.error("Guests could not be deleted:", error));
	}

	async #deleteSome(): Promise<boolean> {
		const { numDeletedRows } = await this.database
			.deleteFrom("user")
			.where("id", "in", (guests) =>
				guests.selectFrom("user").select("id").where(isForgotten).limit(atOnce),
			)
			.executeTakeFirst();
		return numDeletedRows > 0;
	}
}
