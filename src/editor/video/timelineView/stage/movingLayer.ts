/** Farther than any timeline reaches, in pixels; a power of two, so that nothing is rounded. */
const farthest = 2 ** 24;

/**
 * A layer that moves sideways, often. It is a still animation that is set to a moment:
 * browsers move those without putting the page's layers together anew, which costs more
 * than all else that a frame needs.
 */
export class MovingLayer {
	readonly #animation: Animation;
	/** The same for how much of it is seen. */
	#fading?: Animation;
	#x?: number;

	constructor(private readonly element: HTMLElement) {
		const ends = [-farthest, farthest].map((x) => `translateX(${x}px)`);
		this.#animation = element.animate(
			{ transform: ends },
			{ duration: 2 * farthest, fill: "both" },
		);
		this.#animation.pause();
		this.moveTo(0);
	}

	/** So far from where the page has put it. */
	moveTo(x: number): void {
		// Setting the same moment again would cost a new look at the styles.
		if (x === this.#x) return;
		this.#x = x;
		this.#animation.currentTime = farthest + x;
	}

	hide(isHidden: boolean): void {
		if (!this.#fading) {
			const fading = { opacity: [1, 0] };
			this.#fading = this.element.animate(fading, {
				duration: 1,
				fill: "both",
			});
			this.#fading.pause();
		}
		this.#fading.currentTime = isHidden ? 1 : 0;
	}

	close(): void {
		this.#fading?.cancel();
		this.#animation.cancel();
	}
}
