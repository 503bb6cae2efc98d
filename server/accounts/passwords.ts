import { APIError } from "better-auth/api";
import { hashPassword, verifyPassword } from "better-auth/crypto";
import { FairTurns } from "../calls/fairTurns.ts";

/** Each keeps a core busy for a while, and those who read files wait for the same ones. */
const mostAtOnce = 2;

/** How passwords are stored: a crowd that signs up only waits for itself. */
export class Passwords {
	readonly #turns = new FairTurns(mostAtOnce);
	readonly #ready = new Map<string, string>();

	/** Does the work before the database has to wait for it; `forget` has to follow. */
	async prepare(password: string): Promise<void> {
		this.#ready.set(password, await this.#make(password));
	}

	forget(password: string): void {
		this.#ready.delete(password);
	}

	readonly hash = async (password: string): Promise<string> => {
		const ready = this.#ready.get(password);
		// Two who choose the same are not stored alike.
		this.#ready.delete(password);
		return ready ?? this.#make(password);
	};

	readonly verify = (stored: { hash: string; password: string }) =>
		this.#inTurn(() => verifyPassword(stored));

	#make(password: string): Promise<string> {
		return this.#inTurn(() => hashPassword(password));
	}

	async #inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
		const results: Result[] = [];
		await this.#turns.run("", async () => {
			results.push(await work());
		});
		const [result] = results;
		if (result === undefined)
			throw new APIError("TOO_MANY_REQUESTS", { code: "TOO_MANY_REQUESTS" });
		return result;
	}
}
