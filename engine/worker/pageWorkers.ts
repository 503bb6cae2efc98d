import type { Remote } from "./calls.ts";

/** Runs workers for a worker. */
export interface WorkerHost {
	/** Hands over what the new worker says; fails when that does, and ends with it. */
	runWorker(
		id: number,
		address: string,
		options: WorkerOptions,
		hear: (message: unknown) => void,
	): Promise<void>;
	/** `owned` is what the message takes along instead of copying it. */
	tellWorker(id: number, message: unknown, ...owned: Transferable[]): void;
	endWorker(id: number): void;
}

/**
 * What takes the place of `Worker` in a worker: the page makes the new one. A worker that
 * does so itself sometimes stands still for ever in Firefox.
 */
export function pageWorkers(page: Remote<WorkerHost>): typeof Worker {
	let last = 0;
	return class extends EventTarget implements Worker {
		onmessage: Worker["onmessage"] = null;
		onmessageerror: Worker["onmessageerror"] = null;
		onerror: Worker["onerror"] = null;
		readonly #id = ++last;

		constructor(address: string | URL, options: WorkerOptions = {}) {
			super();
			const { type, name } = options;
			page
				.runWorker(this.#id, `${address}`, { type, name }, (data) => {
					const event = new MessageEvent("message", { data });
					this.onmessage?.(event);
					this.dispatchEvent(event);
				})
				.catch(this.#fail);
		}

		postMessage(
			message: unknown,
			owned: Transferable[] | StructuredSerializeOptions = [],
		): void {
			const { transfer = [] } = Array.isArray(owned)
				? { transfer: owned }
				: owned;
			page.tellWorker(this.#id, message, ...transfer).catch(this.#fail);
		}

		terminate(): void {
			page.endWorker(this.#id).catch(() => {});
		}

		#fail = ({ message }: Error): void => {
			const event = new ErrorEvent("error", { message, cancelable: true });
			this.onerror?.(event);
			this.dispatchEvent(event);
		};
	};
}

/** The page's side of it. */
export function runWorkers(): WorkerHost & { endWorkers(): void } {
	const running = new Map<number, { worker: Worker; ended: () => void }>();
	const endWorker = (id: number) => {
		const { worker, ended } = running.get(id) ?? {};
		worker?.terminate();
		ended?.();
		running.delete(id);
	};
	return {
		runWorker: (id, address, options, hear) =>
			new Promise((ended, failed) => {
				const worker = new Worker(address, options);
				running.set(id, { worker, ended });
				worker.onmessage = ({ data }) => hear(data);
				worker.onerror = (event) => {
					event.preventDefault();
					failed(new Error(event.message));
				};
			}),
		tellWorker: (id, message, ...owned) =>
			running.get(id)?.worker.postMessage(message, owned),
		endWorker,
		endWorkers() {
			for (const id of running.keys()) endWorker(id);
		},
	};
}
