import type { TimelineStage } from "../stage/timelineStage.ts";
import type { Finger, Gesture } from "./gesture.ts";

/** The speed at which a finger lets go is that of its last moment. */
const speedMs = 80;

/** One finger moves the timeline under the playhead and may throw it. */
export class ScrollGesture implements Gesture {
	#trail: Finger[];

	constructor(
		private readonly stage: TimelineStage,
		finger: Finger,
	) {
		this.#trail = [finger];
	}

	move(finger: Finger): void {
		const last = this.#trail.at(-1) as Finger;
		this.#trail.push(finger);
		this.stage.scroll.pull(last.x - finger.x);
	}

	end({ time }: Finger): void {
		const last = this.#trail.at(-1) as Finger;
		const first = this.#trail.find((finger) => time - finger.time < speedMs);
		const way = first ? first.x - last.x : 0;
		this.stage.scroll.release(way / Math.max(1, time - (first?.time ?? 0)));
	}
}
