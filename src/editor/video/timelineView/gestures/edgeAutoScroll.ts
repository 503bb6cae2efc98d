const edgeShare = 0.25;
const tickMs = 16;
/** Pixels per tick. */
const fastestPixels = 8;
const slowestPixels = 0.1;
const easingShare = 0.15;

/** Scrolls by itself while a finger holds something near a side of the view. */
export class EdgeAutoScroll {
	#target = 0;
	#speed = 0;
	#frame = 0;

	/** `scroll` moves the view by some pixels; the finger came down at `startX`. */
	constructor(
		private readonly startX: number,
		private readonly scroll: (pixels: number) => void,
	) {}

	/** The finger is at `x` in a view of this width. */
	feed(x: number, width: number): void {
		const speed = autoScrollSpeed(x, width);
		// What was taken near a side and is pulled inwards stays under the finger.
		const isOutwards = speed * (x - this.startX) > 0;
		this.#target = isOutwards ? speed : 0;
		if (this.#target && !this.#frame) this.#run();
	}

	stop(): void {
		cancelAnimationFrame(this.#frame);
		this.#frame = this.#speed = this.#target = 0;
	}

	#run(): void {
		let last = performance.now();
		const step = (now: number) => {
			const ticks = Math.min(4, Math.max(0, now - last) / tickMs);
			last = now;
			const kept = (1 - easingShare) ** ticks;
			this.#speed = this.#target + (this.#speed - this.#target) * kept;
			if (!this.#target && Math.abs(this.#speed) < slowestPixels)
				return this.stop();
			this.#frame = requestAnimationFrame(step);
			this.scroll(this.#speed * ticks);
		};
		this.#frame = requestAnimationFrame(step);
	}
}

/** Pixels per tick: none in the middle, ever more towards the sides. */
export function autoScrollSpeed(x: number, width: number): number {
	const edge = width * edgeShare;
	const share = (inside: number) =>
		Math.min(1, Math.max(0, 1 - inside / edge)) ** 3;
	return fastestPixels * (share(width - x) - share(x));
}
