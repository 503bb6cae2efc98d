import { logAnalyticsEvent } from "./analytics/logAnalyticsEvent.ts";
import { logDebug, logWarning } from "./log/appLog.ts";

interface GateOptions {
	/** Names it in the log. */
	name: string;
	timeLimitSeconds: number;
}

/**
 * A step that others wait for, such as one of the start. It holds nobody up for longer
 * than its time limit, and whoever waits never blocks the step.
 */
export class InitGate<T = void> {
	#completion = new Completion<T>();

	constructor(private readonly options: GateOptions) {}

	/** Waits as long as it takes; the time limit only leaves a warning in the log. */
	async whenInitGateDone(): Promise<T> {
		const { isDone, result } = this.#completion;
		if (isDone) return result;
		const { name, timeLimitSeconds: seconds } = this.options;
		const began = performance.now();
		logDebug(`Waiting for completer ${name}`);
		if (await this.#withinLimit(result)) {
			const took = clockText(performance.now() - began);
			logDebug(`Completer ${name} completed in ${took}!`);
		} else {
			logWarning(
				`TimeoutException: Operation exceeded time limit of ${seconds} seconds for ${name}`,
			);
			logAnalyticsEvent("wait_timeout_fail", { name, seconds });
		}
		return result;
	}

	/**
	 * Runs the step and opens the gate when it ends, fails, or takes longer than the limit.
	 * What comes too late reaches nobody, so the step itself must release what it made.
	 */
	async runWithTimeout(step: () => Promise<T> | T): Promise<T | undefined> {
		if (this.#completion.isDone) this.#completion = new Completion<T>();
		const completion = this.#completion;
		const { name, timeLimitSeconds } = this.options;
		logDebug(`Running function ${name}...`);
		try {
			const running = (async () => step())();
			let result: T | undefined;
			if (await this.#withinLimit(running)) {
				result = await running;
				logDebug(`Function ${name} completed!`);
			} else {
				running.catch((error) =>
					logWarning(`Error while running function ${name}: ${error}`, error),
				);
				logWarning(
					`Function ${name} timed out after ${timeLimitSeconds} seconds.`,
				);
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
		let timer: ReturnType<typeof setTimeout> | undefined;
		const limit = new Promise<false>((done) => {
			timer = setTimeout(
				() => done(false),
				this.options.timeLimitSeconds * 1000,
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
