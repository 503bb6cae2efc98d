import { logError } from "./log/appLog.ts";

/** Runs tasks one after another, in the order in which they came. */
export class OrderedTaskQueue {
	#last: Promise<unknown> = Promise.resolve();

	/** Resolves or fails as the task does. A failure doesn't stop the tasks behind it. */
	enqueueSerialTask<T>(task: () => Promise<T> | T): Promise<T> {
		const result = this.#last.then(async () => {
			try {
				return await task();
			} catch (error) {
				logError("FutureStreamer operation failed", error);
				throw error;
			}
		});
		this.#last = result.catch(() => {});
		return result;
	}

	/** Resolves when no task is left. */
	async waitQueueIdle(): Promise<void> {
		let last: Promise<unknown>;
		do {
			last = this.#last;
			await last;
		} while (last !== this.#last);
	}
}
