import type { OpenDatabase } from "../database/database.ts";

const channel = "endedSessions";

/** So many seconds a call takes the cookie's word, which saves most questions to the database. */
export const cookieLifeSec = 60;
const rememberedMs = 2 * cookieLifeSec * 1000;

/** Sessions whose cookies still say that they are good, whichever server has ended them. */
export class EndedSessions {
	readonly #ended = new Map<string, number>();
	/** Until then some may have ended unheard. */
	#missedUntil = 0;

	/** `onEnd` hears of each; of none when some may have ended unheard. */
	static async open(
		base: OpenDatabase,
		onEnd: (session?: string) => void,
	): Promise<EndedSessions> {
		const sessions = new EndedSessions();
		await base.listen(channel, (id) => {
			sessions.#hear(id);
			onEnd(id);
		});
		return sessions;
	}

	/** Whether cookies can be believed but for those that `has` knows. */
	get areKnown(): boolean {
		return Date.now() > this.#missedUntil;
	}

	has(session: string): boolean {
		return this.#ended.has(session);
	}

	#hear(id: string | undefined): void {
		const now = Date.now();
		if (id) this.#ended.set(id, now + rememberedMs);
		else this.#missedUntil = now + rememberedMs;
		for (const [old, until] of this.#ended) {
			if (until > now) break;
			this.#ended.delete(old);
		}
	}
}
