import type { TimelineStage } from "./timelineStage.ts";

/** A finger that moved less than this still taps. */
const tapPixels = 6;
/** The speed at which a finger lets go is that of its last moment. */
const speedMs = 80;

interface Moment {
	time: number;
	x: number;
}

/** Turns fingers on the timeline into scrolling. */
export class TimelineGestures {
	#trail: Moment[] = [];
	#isScrolling = false;
	/** The tap that ends this touch only stopped a movement. */
	#swallowsClick = false;

	constructor(private readonly stage: TimelineStage) {}

	listen(view: HTMLElement): () => void {
		const stop = new AbortController();
		const { signal } = stop;
		view.addEventListener("pointerdown", (e) => this.#down(e), { signal });
		view.addEventListener("pointermove", (e) => this.#move(view, e), {
			signal,
		});
		view.addEventListener("pointerup", (e) => this.#up(e), { signal });
		view.addEventListener("pointercancel", (e) => this.#up(e), { signal });
		view.addEventListener("click", (e) => this.#click(e), {
			signal,
			capture: true,
		});
		return () => stop.abort();
	}

	#down(event: PointerEvent): void {
		if (!event.isPrimary || event.button) return;
		this.#isScrolling = false;
		this.#swallowsClick = this.stage.scroll.hold();
		this.#trail = [{ time: event.timeStamp, x: event.clientX }];
		if (this.stage.session.playback.isPlaying.value)
			void this.stage.session.playback.pause();
	}

	#move(view: HTMLElement, event: PointerEvent): void {
		const last = this.#trail.at(-1);
		if (!event.isPrimary || !last) return;
		if (!this.#isScrolling) {
			if (Math.abs(event.clientX - last.x) < tapPixels) return;
			this.#isScrolling = true;
			view.setPointerCapture(event.pointerId);
		} else this.stage.scroll.pull(last.x - event.clientX);
		this.#trail.push({ time: event.timeStamp, x: event.clientX });
	}

	#up(event: PointerEvent): void {
		if (!event.isPrimary || !this.#trail.length) return;
		const first = this.#trail.find(
			({ time }) => event.timeStamp - time < speedMs,
		);
		const last = this.#trail.at(-1);
		this.#trail = [];
		const passed = event.timeStamp - (first?.time ?? 0);
		const way = this.#isScrolling && first && last ? first.x - last.x : 0;
		this.#swallowsClick ||= this.#isScrolling;
		this.stage.scroll.release(way / Math.max(1, passed));
	}

	#click(event: MouseEvent): void {
		// A keyboard's click has no place and always counts.
		if (!this.#swallowsClick || event.detail === 0) return;
		event.stopPropagation();
		event.preventDefault();
	}
}
