import { CloudOfflineError } from "./cloudStorage.ts";

const tries = 3;
const pauseMs = 1000;
/** A connection that brings nothing for so long is taken for broken. */
const longestSilenceMs = 20_000;

export interface Arriving {
	/** Ends with all of the file, or with an error. */
	body: ReadableStream<Uint8Array<ArrayBuffer>>;
	/** In bytes, where the server tells it. */
	size?: number;
}

/**
 * Fetches a file and has `store` take it in; nothing when the server has none. It
 * begins anew when the connection breaks before the end.
 */
export async function fetchWhole<T>(
	address: string,
	signal: AbortSignal,
	store: (file: Arriving) => Promise<T>,
): Promise<T | undefined> {
	for (let tried = 1; ; tried++) {
		const connection = new Connection(signal);
		try {
			const response = await connection.open(address);
			return response && (await store(response));
		} catch (error) {
			signal.throwIfAborted();
			if (!connection.isBroken) throw error;
			if (tried === tries || !navigator.onLine)
				throw new CloudOfflineError(error);
		}
		await new Promise((resolve) => setTimeout(resolve, pauseMs * tried));
	}
}

class Connection {
	isBroken = false;
	#silence = new AbortController();
	#signal: AbortSignal;

	constructor(signal: AbortSignal) {
		this.#signal = AbortSignal.any([signal, this.#silence.signal]);
	}

	async open(address: string): Promise<Arriving | undefined> {
		const { body, headers, ok, status } = await this.#wait(
			// Whoever stores the file keeps it: the browser need not do so, too.
			fetch(address, { cache: "no-store", signal: this.#signal }),
		);
		if (status >= 500) {
			this.isBroken = true;
			throw new Error(`The server answered ${status}`);
		}
		if (!ok || !body) return undefined;
		const reader = body.getReader();
		const size = headers.has("content-encoding")
			? 0
			: Number(headers.get("content-length"));
		return {
			size: size || undefined,
			body: new ReadableStream({
				pull: async (controller) => {
					const { done, value } = await this.#wait(reader.read());
					if (done) controller.close();
					else controller.enqueue(value);
				},
				cancel: (reason) => reader.cancel(reason),
			}),
		};
	}

	/** Only the network's time counts, not what storing takes. */
	async #wait<T>(answer: Promise<T>): Promise<T> {
		const timer = setTimeout(() => this.#silence.abort(), longestSilenceMs);
		try {
			return await answer;
		} catch (error) {
			this.isBroken = true;
			throw error;
		} finally {
			clearTimeout(timer);
		}
	}
}
