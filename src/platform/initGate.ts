import { logAnalyticsEvent } from "./analytics/logAnalyticsEvent.ts";
import { logDebug, logWarning } from "./log/appLog.ts";

interface GateOptions {
	/** Names it in the log; a gate without a name waits silently. */
	name?: string;
	timeLimitSeconds?: number;
}

/**
 * Something that happens once and that others wait for: a step of the start,
 * a result that comes from elsewhere. Waiting never blocks the one who completes.
 */
export class InitGate<T = void> {
	readonly name: string | undefined;
	readonly timeLimitSeconds: number | undefined;
	#completion = new Completion<T>();

	constructor({ name, timeLimitSeconds }: GateOptions = {}) {
		this.name = name;
		this.timeLimitSeconds = timeLimitSeconds;
	}

	get isCompleted(): boolean {
		return this.#completion.isDone;
	}

	/** Lets everybody through; only the first call counts. */
	complete(value: T): void {
		this.#completion.finish(() => value);
	}

	/** Hands everybody who waits this error; only the first end counts. */
	fail(error: unknown): void {
		this.#completion.finish(() => {
			throw error;
		});
	}

	/** Waits within the time limit; false when it ran out. */
	async awaitInitGateWithTimeout(): Promise<boolean> {
		const completion = this.#completion;
		if (completion.isDone) {
			await completion.result;
			return true;
		}
		const began = performance.now();
		if (this.name) logDebug(`Waiting for completer ${this.name}`);
		if (!(await this.#withinLimit(completion.result))) {
			const seconds = this.timeLimitSeconds as number;
			logWarning(
				`TimeoutException: Operation exceeded time limit of ${seconds} seconds for ${this.name}`,
			);
			logAnalyticsEvent("wait_timeout_fail", {
				name: this.name ?? "<unnamed>",
				seconds,
			});
			return false;
		}
		if (this.name) {
			const took = clockText(performance.now() - began);
			logDebug(`Completer ${this.name} completed in ${took}!`);
		}
		return true;
	}

	/** Waits as long as it takes; a time limit only leaves a warning in the log. */
	async whenInitGateDone(): Promise<T> {
		await this.awaitInitGateWithTimeout();
		return this.#completion.result;
	}

	/**
	 * Runs a step under this gate and opens it when the step ends, fails, or
	 * takes longer than the limit. What comes too late reaches nobody, so the
	 * step itself must release what it made.
	 */
	async runWithTimeout(
		step: () => Promise<T> | T,
		fallback?: () => Promise<T> | T,
	): Promise<T | undefined> {
		if (this.isCompleted) this.#completion = new Completion<T>();
		const completion = this.#completion;
		const { name = "<unnamed>", timeLimitSeconds } = this;
		if (this.name) logDebug(`Running function ${name}...`);
		try {
			const running = (async () => step())();
			let result: T | undefined;
			if (await this.#withinLimit(running)) {
				result = await running;
				if (this.name) logDebug(`Function ${name} completed!`);
			} else {
				running.catch((error) =>
					logWarning(`Error while running function ${name}: ${error}`, error),
				);
				logWarning(
					`Function ${name} timed out after ${timeLimitSeconds} seconds. ${fallback ? "Using fallback." : "No fallback provided."}`,
				);
				result = await fallback?.();
			}
			completion.finish(() => result as T);
			return result;
		} catch (error) {
			logWarning(`Error while running function ${name}: ${error}`, error);
			completion.finish(() => {
				throw error;
			});
			return undefined;
		}
	}

	/** Whether `work` ended within the time limit; its failure is the caller's. */
	async #withinLimit(work: Promise<unknown>): Promise<boolean> {
		if (this.timeLimitSeconds === undefined) {
			await work;
			return true;
		}
		let timer: ReturnType<typeof setTimeout> | undefined;
		const limit = new Promise<false>((done) => {
			timer = setTimeout(
				() => done(false),
				(this.timeLimitSeconds as number) * 1000,
			);
		});
		try {
			return await Promise.race([work.then(() => true), limit]);
		} finally {
			clearTimeout(timer);
		}
	}
}

class Completion<T> {
	isDone = false;
	#settle!: (value: Promise<T>) => void;
	readonly result = new Promise<T>((resolve) => {
		this.#settle = resolve;
	});

	constructor() {
		// An error that nobody waits for is not a fault.
		this.result.catch(() => {});
	}

	finish(outcome: () => T): void {
		if (this.isDone) return;
		this.isDone = true;
		this.#settle((async () => outcome())());
	}
}

/** "0:00:01.250000" */
function clockText(milliseconds: number): string {
	const two = (value: number) => String(Math.floor(value)).padStart(2, "0");
	const seconds = (milliseconds / 1000) % 60;
	return `${Math.floor(milliseconds / 3_600_000)}:${two((milliseconds / 60_000) % 60)}:${seconds.toFixed(6).padStart(9, "0")}`;
}
