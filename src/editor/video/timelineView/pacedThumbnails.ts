import {
	thumbnails,
	type WantedThumbnail,
} from "../../../native/thumbnailWorkerPlayer.ts";

const showEveryMs = 150;
/** So long after a fast movement the thumbnails are read. */
const calmMs = 200;

/** Has thumbnails read and shown when they neither fly past nor hold up a finger. */
export class PacedThumbnails {
	#askedAt = 0;
	#reading = 0;
	#showing = 0;

	constructor(private readonly show: () => void) {}

	/** Calls `show` for new thumbnails until the returned function is called. */
	follow(): () => void {
		const stop = thumbnails.listen(() => this.#showSoon());
		return () => {
			stop();
			clearTimeout(this.#showing);
			clearTimeout(this.#reading);
			thumbnails.requestClipThumbnails(this, []);
		};
	}

	/** Who asks again within `restlessMs` moves too fast for what is wanted to be read. */
	read(wanted: readonly WantedThumbnail[], restlessMs: number): void {
		const now = performance.now();
		const isFast = now - this.#askedAt < restlessMs;
		this.#askedAt = now;
		clearTimeout(this.#reading);
		thumbnails.requestClipThumbnails(this, isFast ? [] : wanted);
		if (!isFast) return;
		this.#reading = window.setTimeout(
			() => thumbnails.requestClipThumbnails(this, wanted),
			calmMs,
		);
	}

	/** Several at a time: they come faster than they matter, and scrolling comes first. */
	#showSoon(): void {
		this.#showing ||= window.setTimeout(() => {
			this.#showing = 0;
			this.show();
		}, showEveryMs);
	}
}
