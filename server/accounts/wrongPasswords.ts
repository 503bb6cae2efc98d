/** So many wrong ones for one account are a bad memory; more come one by one. */
const mostAtOnce = 20;
const oneMoreMs = 3 * 60_000;
/** Whose passwords were guessed last; all others have had time enough. */
const mostKnown = 100_000;

interface Tries {
	left: number;
	at: number;
}

/**
 * Slows down who guesses the password of one account from many networks. It counts before it is
 * known whether a password is right: guesses that come at once are as many.
 */
export class WrongPasswords {
	readonly #tries = new Map<string, Tries>();

	/** Whether one more may be tried now. */
	allows(email: string): boolean {
		const now = Date.now();
		const before = this.#tries.get(email) ?? { left: mostAtOnce, at: now };
		const left = Math.min(
			mostAtOnce,
			before.left + (now - before.at) / oneMoreMs,
		);
		if (left < 1) return false;
		// The oldest stand first.
		this.#tries.delete(email);
		this.#tries.set(email, { left: left - 1, at: now });
		const [oldest = ""] = this.#tries.keys();
		if (this.#tries.size > mostKnown) this.#tries.delete(oldest);
		return true;
	}

	/** It was right. */
	forget(email: string): void {
		this.#tries.delete(email);
	}
}
