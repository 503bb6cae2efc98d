import { logFault } from "../outages.ts";
import type { Room } from "../rooms.ts";
import { clearUp } from "./clearUp.ts";
import type { OpenDatabase } from "./database.ts";

const hourMs = 3600_000;
/** By the machine's clock: hardly anybody waits then. */
const quietHour = 3;
/** Several may delete their accounts one after the other. */
const afterDeletionMs = 60_000;
/** By day nobody has to wait for larger tables: a moment is enough for these. */
const quickBytes = 2 ** 24;

/** Clears up the database inside this process, for which a server of PostgreSQL has helpers of its own. */
export class OwnCare implements Room {
	readonly #nights = setInterval(() => {
		if (new Date().getHours() === quietHour) this.#clearUp();
	}, hourMs).unref();
	#soon: NodeJS.Timeout | undefined;
	#clearedAt = Number.NEGATIVE_INFINITY;
	#work = Promise.resolve();

	constructor(private readonly base: OpenDatabase) {}

	async deleted(): Promise<void> {
		if (this.#soon) return;
		const rest = this.#clearedAt + hourMs - Date.now();
		this.#soon = setTimeout(
			() => {
				this.#soon = undefined;
				this.#clearUp(quickBytes);
			},
			Math.max(afterDeletionMs, rest),
		).unref();
	}

	async close(): Promise<void> {
		clearInterval(this.#nights);
		clearTimeout(this.#soon);
		await this.#work;
	}

	#clearUp(largest?: number): void {
		if (!this.base.isOwn) return;
		this.#clearedAt = Date.now();
		this.#work = this.#work
			.then(() => clearUp(this.base.database, largest))
			.catch(logFault);
	}
}
