import { hasNoAccount } from "../database/hasNoAccount.ts";
import { logFault } from "../outages.ts";

/** What it says may hold addresses that grow old. */
const longestKeptMs = 600_000;

export interface Watcher {
	hear(content: unknown): void;
	/** It can't be read now. */
	fail(): void;
}

/** A document as one account sees it: read once after each change, for all who watch it. */
export class WatchedDocument {
	readonly #watchers = new Set<Watcher>();
	#known?: { content: unknown; at: number };
	#isReading = false;
	/** It changed while it was being read. */
	#isOld = false;

	constructor(private readonly read: () => Promise<unknown>) {}

	watch(watcher: Watcher): void {
		this.#watchers.add(watcher);
		if (this.#known && Date.now() - this.#known.at < longestKeptMs)
			watcher.hear(this.#known.content);
		else if (!this.#isReading) void this.readAgain();
	}

	/** Tells whether others still watch it. */
	leave(watcher: Watcher): boolean {
		this.#watchers.delete(watcher);
		return this.#watchers.size > 0;
	}

	async readAgain(): Promise<void> {
		this.#isOld = true;
		if (this.#isReading) return;
		this.#isReading = true;
		while (this.#isOld) {
			this.#isOld = false;
			try {
				const content = (await this.read()) ?? null;
				this.#known = { content, at: Date.now() };
				for (const watcher of [...this.#watchers]) watcher.hear(content);
			} catch (error) {
				if (!hasNoAccount(error)) logFault(error);
				for (const watcher of [...this.#watchers]) watcher.fail();
			}
		}
		this.#isReading = false;
	}
}
