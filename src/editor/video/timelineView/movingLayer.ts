/** Farther than any timeline reaches, in pixels; a power of two, so that nothing is rounded. */
const farthest = 2 ** 24;

/**
 * A layer that moves sideways, often. It is a still animation that is set to a moment:
 * browsers move those without putting the page's layers together anew, which costs more
 * than all else that a frame needs.
 */
export class MovingLayer {
	readonly #animation: Animation;
	#x?: number;

	constructor(element: HTMLElement) {
		const ends = [-farthest, farthest].map((x) => `translateX(${x}px)`);
		this.#animation = element.animate(
			{ transform: ends },
			{ duration: 2 * farthest, fill: "both" },
		);
		this.#animation.pause();
	}

	moveTo(x: number): void {
		// Setting the same moment again would cost a new look at the styles.
		if (x === this.#x) return;
		this.#x = x;
		this.#animation.currentTime = farthest + x;
	}

	close(): void {
		this.#animation.cancel();
	}
}
