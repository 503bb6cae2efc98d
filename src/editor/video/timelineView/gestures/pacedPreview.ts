import { logWarning } from "../../../../platform/log/appLog.ts";

/** Pictures that take longer than this, in milliseconds, hold up what the finger moves. */
const quickMs = 20;
const longestPauseMs = 250;

/**
 * Lets the preview follow a finger: always to the newest moment. Where pictures take
 * long, it leaves as much time between them, for the finger comes first.
 */
export class PacedPreview {
	#next?: number;
	#isBusy = false;

	/** `show` is done when the picture of the moment is there. */
	constructor(private readonly show: (timeSec: number) => Promise<void>) {}

	follow(timeSec: number): void {
		this.#next = timeSec;
		if (!this.#isBusy) void this.#showNewest();
	}

	/** Whoever seeks next has the preview for himself. */
	stop(): void {
		this.#next = undefined;
	}

	async #showNewest(): Promise<void> {
		this.#isBusy = true;
		while (this.#next !== undefined) {
			const timeSec = this.#next;
			this.#next = undefined;
			const began = performance.now();
			await this.show(timeSec).catch((error) =>
				logWarning("The preview did not follow the timeline", error),
			);
			const took = performance.now() - began;
			if (took > quickMs) await pause(Math.min(took, longestPauseMs));
		}
		this.#isBusy = false;
	}
}

function pause(ms: number): Promise<void> {
	return new Promise((done) => setTimeout(done, ms));
}
