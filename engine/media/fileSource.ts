import { BlobSource } from "mediabunny";

/** A place of the file at which reading may go on. */
interface Place {
	running: boolean;
	pendingSlices: readonly unknown[];
}

/** What the library keeps ready, and offers no way to give back. */
interface Ready {
	options: { maxWorkerCount: number; onIdleWorkerRemoved?(place: Place): void };
	workers: Place[];
	cache: unknown[];
	currentCacheSize: number;
}

/**
 * How a file is read: from its beginning to its end, a little of it once, or in any way.
 */
export type Reading = "onwards" | "once" | "anyhow";

/**
 * The bytes of a file. Up to 8 MB that were read last are kept at hand, and up to four
 * places at which reading may go on, with 2 MB ready at each.
 */
export class FileSource extends BlobSource {
	#readers = 0;

	constructor(file: Blob, reading: Reading) {
		const isOnwards = reading === "onwards";
		super(file, {
			// With less, films are saved a tenth more slowly.
			maxCacheSize: isOnwards ? 3 * 2 ** 20 : undefined,
			// Streams are fast once they flow, but slow to begin.
			useStreamReader: reading !== "once",
		});
		if (isOnwards && this.#ready) this.#ready.options.maxWorkerCount = 2;
	}

	get #ready(): Ready | undefined {
		return (this as unknown as { _orchestrator?: Ready })._orchestrator;
	}

	/**
	 * Keeps ready what comes next, until the function is called that this returns. Without
	 * readers nothing is kept: films may have hundreds of files.
	 */
	beginReading(): () => void {
		this.#readers++;
		return () => {
			this.#readers--;
			this.#rest();
		};
	}

	/** Gives back all that is ready, until something is read again. */
	#rest(): void {
		const ready = this.#ready;
		if (!ready || this.#readers) return;
		ready.cache.length = 0;
		ready.currentCacheSize = 0;
		const isIdle = (place: Place) =>
			!place.running && !place.pendingSlices.length;
		const idle = ready.workers.filter(isIdle);
		ready.workers = ready.workers.filter((place) => !isIdle(place));
		for (const place of idle) ready.options.onIdleWorkerRemoved?.(place);
		// What is being read ahead comes to its end soon.
		if (ready.workers.length) setTimeout(() => this.#rest(), 100);
	}
}
