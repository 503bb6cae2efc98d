import type { TimelineStage } from "../stage/timelineStage.ts";
import type { Finger, Gesture } from "./gesture.ts";

/** Two fingers zoom: the time under them stays there. */
export class PinchGesture implements Gesture {
	readonly #scale: number;
	readonly #spread: number;
	#middle: number;
	/** Both fingers move within one frame, each with an event of its own. */
	#moving = 0;
	#moved = () => {};

	constructor(
		private readonly stage: TimelineStage,
		[a, b]: Finger[],
	) {
		this.#scale = stage.pixelsPerSecond;
		this.#spread = spreadOf(a as Finger, b as Finger);
		this.#middle = ((a as Finger).x + (b as Finger).x) / 2;
		stage.scroll.jumpTo(stage.scroll.inside);
		stage.isPinching = true;
	}

	move(a: Finger, b: Finger): void {
		this.#moved = () => this.#zoom(a, b);
		this.#moving ||= requestAnimationFrame(() => this.#follow());
	}

	#follow(): void {
		cancelAnimationFrame(this.#moving);
		this.#moving = 0;
		this.#moved();
		this.#moved = () => {};
	}

	#zoom(a: Finger, b: Finger): void {
		const { stage } = this;
		const playhead = stage.width / 2;
		const middle = (a.x + b.x) / 2;
		const scale = (this.#scale * spreadOf(a, b)) / this.#spread;
		stage.zoomTo(scale, middle - playhead, this.#middle - playhead);
		this.#middle = middle;
	}

	end(): void {
		this.#follow();
		this.stage.settleZoom();
		this.stage.isPinching = false;
	}
}

function spreadOf(a: Finger, b: Finger): number {
	return Math.max(20, Math.hypot(a.x - b.x, a.y - b.y));
}
