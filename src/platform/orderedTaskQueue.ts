import { logError } from "./log/appLog.ts";

/** Runs tasks one after another, in the order in which they came. */
export class OrderedTaskQueue {
	/** Set by whoever works outside the queue and wants others to wait. */
	isBusy = false;
	#pending = 0;
	#last: Promise<unknown> = Promise.resolve();

	/** How many tasks have not ended yet. */
	get pendingCount(): number {
		return this.#pending;
	}

	/** Resolves or fails as the task does. A failure doesn't stop the tasks behind it. */
	enqueueSerialTask<T>(task: () => Promise<T> | T): Promise<T> {
		this.#pending++;
		const result = this.#last.then(async () => {
			try {
				return await task();
			} catch (error) {
				logError("FutureStreamer operation failed", error);
				throw error;
			} finally {
				this.#pending--;
			}
		});
		this.#last = result.catch(() => {});
		return result;
	}

	/** Resolves when no task is left and nobody holds the queue busy. */
	async waitQueueIdle(): Promise<void> {
		while (this.#pending > 0 || this.isBusy)
			await new Promise((done) => setTimeout(done, 100));
	}
}
