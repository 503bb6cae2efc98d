import type {
	CopyForOthers,
	FullSize,
} from "../../../../engine/photo/fullSize.ts";
import type { PhotoEdit } from "../../../../engine/photo/photoEdit.ts";
import type { Size } from "../../../../engine/render/placement.ts";
import type { Remote } from "../../../../engine/worker/calls.ts";
import { startPhotoEngine } from "../../../native/photoEngine.ts";
import {
	DiskFullError,
	isDiskFull,
} from "../../../platform/files/fileErrors.ts";

/** Two photos of this size at once would take too much of a phone's memory. */
export const mostPixelsBeside = 20_000_000;

interface Stored {
	from: string;
	edits: readonly PhotoEdit[];
	to: string;
	/** What others get is written first. */
	copy?: CopyForOthers;
	onCopied: (path: string) => void;
}

/** Works a photo out at its full size, beside the editing. What the user waits for comes first. */
export class FullSizeWork {
	readonly #storing = startPhotoEngine({ restAfterSec: 10 });
	readonly #waited = startPhotoEngine({ restAfterSec: 10 });
	/** Of a large photo: whatever is to be stored waits for it. */
	#urgent?: Promise<unknown>;
	#running?: { stop: AbortController; ended: Promise<unknown> };
	#isLeft = false;

	/** Nothing is stored any more. */
	get isLeft(): boolean {
		return this.#isLeft;
	}

	/** Has something worked out that the user waits for. */
	async first<Result>(
		{ width, height }: Size,
		work: (calls: Remote<FullSize>) => Promise<Result>,
	): Promise<Result> {
		const isLarge = width * height > mostPixelsBeside;
		const result = isLarge
			? this.#alone(() => work(this.#storing.calls))
			: work(this.#waited.calls);
		try {
			return await result;
		} catch (error) {
			throw isDiskFull(error) ? new DiskFullError(error) : error;
		}
	}

	/** One large photo at a time: what is being stored gives its memory back first. */
	async #alone<Result>(work: () => Promise<Result>): Promise<Result> {
		const before = this.#urgent;
		const result = (async () => {
			await before;
			this.#running?.stop.abort();
			await this.#running?.ended;
			return work();
		})();
		const ended = result.catch(() => {});
		this.#urgent = ended;
		try {
			return await result;
		} finally {
			if (this.#urgent === ended) this.#urgent = undefined;
		}
	}

	/** Writes a step's picture. What comes first may stop it: then it begins anew. */
	async store(stored: Stored): Promise<void> {
		const { from, edits, to, copy, onCopied } = stored;
		while (this.#urgent) await this.#urgent;
		const stop = new AbortController();
		const writing = this.#storing.calls.store(
			from,
			edits,
			to,
			stop.signal,
			copy,
			onCopied,
		);
		this.#running = { stop, ended: writing.catch(() => {}) };
		try {
			await writing;
		} catch (error) {
			if (!stop.signal.aborted) throw error;
			if (!this.#isLeft) await this.store(stored);
		} finally {
			this.#running = undefined;
		}
	}

	/** Stops what is being stored. */
	leave(): void {
		this.#isLeft = true;
		this.#running?.stop.abort();
	}

	end(): void {
		this.#storing.end();
		this.#waited.end();
	}
}
