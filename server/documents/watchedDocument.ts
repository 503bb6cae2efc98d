import { setImmediate, setTimeout as wait } from "node:timers/promises";
import { hasNoAccount } from "../database/hasNoAccount.ts";
import { logFault } from "../outages.ts";

/** What it says may hold addresses that grow old. */
const longestKeptMs = 600_000;
/** What changes all the time is told the more rarely, the more people hear of it. */
const pauseForEachMs = 4;
const toldAtOnce = 50;

/** One document after the other. */
let telling = Promise.resolve();

export interface Watcher {
	hear(content: unknown, asJson: string): void;
	/** It can't be read now. */
	fail(): void;
}

/** A document as one account sees it, or everybody: read once after each change, for all who watch it. */
export class WatchedDocument {
	readonly #watchers = new Set<Watcher>();
	#known?: { content: unknown; text: string; at: number };
	#isReading = false;
	/** It changed while it was being read. */
	#isOld = false;

	constructor(private readonly read: () => Promise<unknown>) {}

	watch(watcher: Watcher): void {
		this.#watchers.add(watcher);
		if (this.#known && Date.now() - this.#known.at < longestKeptMs)
			watcher.hear(this.#known.content, this.#known.text);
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
		while (this.#isOld && this.#watchers.size) {
			this.#isOld = false;
			try {
				const content = (await this.read()) ?? null;
				const text = JSON.stringify(content);
				this.#known = { content, text, at: Date.now() };
				telling = telling.then(() => this.#tell(content, text)).catch(logFault);
				await telling;
				await wait(pauseForEachMs * this.#watchers.size);
			} catch (error) {
				if (!hasNoAccount(error)) logFault(error);
				for (const watcher of [...this.#watchers]) watcher.fail();
			}
		}
		this.#isReading = false;
	}

	async #tell(content: unknown, text: string): Promise<void> {
		let told = 0;
		for (const watcher of [...this.#watchers]) {
			if (this.#watchers.has(watcher)) watcher.hear(content, text);
			// Whoever asks for something else gets in between.
			if (++told % toldAtOnce === 0) await setImmediate();
		}
	}
}
