import {
	thumbnails,
	type WantedThumbnail,
} from "../../../../native/thumbnailWorkerPlayer.ts";
import { paceOf } from "../../../../ui/paceOf.ts";

const askEveryMs = 100;
const showEveryMs = 150;
/** So long after a fast movement the thumbnails are read. */
const calmMs = 200;

/** Has thumbnails read and shown when they neither fly past nor hold up a finger. */
export class PacedThumbnails {
	#movedAt = 0;
	#calming = 0;
	#showing = 0;
	#wanted: () => readonly WantedThumbnail[] = () => [];
	readonly #asking = paceOf(askEveryMs, () =>
		thumbnails.requestClipThumbnails(this, this.#wanted()),
	);

	constructor(private readonly show: () => void) {}

	/** Calls `show` for new thumbnails until the returned function is called. */
	follow(): () => void {
		const stop = thumbnails.listen(() => this.#showSoon());
		return () => {
			stop();
			clearTimeout(this.#showing);
			this.#asking.stop();
			clearTimeout(this.#calming);
			thumbnails.requestClipThumbnails(this, []);
		};
	}

	/**
	 * Asks now and then for what is `wanted`, which may change with each frame. Who moves
	 * again within `restlessMs` is too fast for it to be read.
	 */
	read(wanted: () => readonly WantedThumbnail[], restlessMs: number): void {
		this.#wanted = wanted;
		const now = performance.now();
		const isFast = now - this.#movedAt < restlessMs;
		this.#movedAt = now;
		const wasFast = this.#calming !== 0;
		clearTimeout(this.#calming);
		this.#calming = 0;
		if (!isFast) {
			this.#asking.run();
			return;
		}
		this.#asking.stop();
		if (!wasFast) thumbnails.requestClipThumbnails(this, []);
		this.#calming = window.setTimeout(() => {
			this.#calming = 0;
			this.#asking.run();
		}, calmMs);
	}

	/** Several at a time: they come faster than they matter, and scrolling comes first. */
	#showSoon(): void {
		this.#showing ||= window.setTimeout(() => {
			this.#showing = 0;
			this.show();
		}, showEveryMs);
	}
}
