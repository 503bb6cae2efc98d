import { Notifier } from "../../../../platform/notifier.ts";

/** How long a thrown timeline keeps most of its speed, in milliseconds. */
const flingMs = 325;
/** How stiffly the timeline returns from beyond its ends, per millisecond. */
const springPerMs = 0.016;
const glideMs = 300;

/** Slower than this, in pixels per millisecond, nobody sees a movement. */
const slowestSpeed = 0.02;

/** Who moves the timeline: a hand (also after it let go), the app, or nobody. */
type ScrollMover = TimelineMover | undefined;
type TimelineMover = "hand" | "app";

/**
 * How many pixels of the timeline have passed the playhead, with fractions. It follows a
 * finger, runs on when thrown, and returns when pulled beyond its ends.
 */
export class TimelineScroll extends Notifier {
	#offset = 0;
	#mover: ScrollMover;
	#pulled = 0;
	#frame = 0;
	/** Ends at once what goes along with a glide. */
	#finish?: () => void;
	#goal?: number;

	/** `end` tells the largest offset, `rested` hears when a movement is over, and whose. */
	constructor(
		private readonly end: () => number,
		private readonly rested: (mover: TimelineMover) => void,
	) {
		super();
	}

	get offset(): number {
		return this.#offset;
	}

	get mover(): ScrollMover {
		return this.#mover;
	}

	/** The offset that the app brings it to; while nothing glides, the one that it has. */
	get goal(): number {
		return this.#goal ?? this.#offset;
	}

	/** It moves by itself, with each frame. */
	get isMoving(): boolean {
		return this.#frame !== 0;
	}

	/** It runs on after a hand let go of it. */
	get isThrown(): boolean {
		return this.isMoving && this.#mover === "hand";
	}

	/** The offset without what is pulled beyond the ends. */
	get inside(): number {
		return Math.min(Math.max(0, this.#offset), this.end());
	}

	/** A finger lies on the timeline; tells whether that stopped a throw. */
	hold(): boolean {
		const wasThrown = this.isThrown;
		this.#halt();
		this.#mover = "hand";
		this.#pulled = this.#offset;
		return wasThrown;
	}

	/** The held timeline goes along; beyond its ends ever less. */
	pull(pixels: number): void {
		this.#pulled += pixels;
		const beyond = this.#pulled - clamp(this.#pulled, this.end());
		const given = (beyond * 60) / (60 + Math.abs(beyond));
		this.#set(this.#pulled - beyond + given);
	}

	/** Lets go with a speed in pixels per millisecond. */
	release(speed = 0): void {
		let velocity = speed;
		// A tap is over at once: what it does next may move the timeline.
		if (Math.abs(velocity) <= slowestSpeed && this.#offset === this.inside) {
			this.#rest();
			return;
		}
		this.#run((passed) => {
			const limit = clamp(this.#offset, this.end());
			const beyond = this.#offset - limit;
			if (beyond === 0) {
				this.#set(this.#offset + velocity * passed);
				velocity *= Math.exp(-passed / flingMs);
				return Math.abs(velocity) > slowestSpeed;
			}
			const push = velocity + springPerMs * beyond;
			const fade = Math.exp(-springPerMs * passed);
			const left = (beyond + push * passed) * fade;
			velocity = (velocity - springPerMs * push * passed) * fade;
			// It returns to the end, not past it into the timeline.
			const isBack = left * beyond <= 0 || Math.abs(left) < 0.3;
			this.#set(isBack ? limit : limit + left);
			return !isBack;
		});
	}

	/** Goes there at once. */
	jumpTo(offset: number): void {
		this.close();
		this.#set(offset);
	}

	/** Goes there so that the eye can follow; `also` hears how far it is, in the end 1. */
	glideTo(offset: number, also?: (done: number) => void): void {
		const from = this.#offset;
		let passedMs = 0;
		this.#run((passed) => {
			passedMs += passed;
			const left = (1 - Math.min(1, passedMs / glideMs)) ** 3;
			// Nobody sees the last half pixel, but a finger could stop it there.
			const isThere = !also && left * Math.abs(offset - from) < 0.5;
			const done = isThere ? 1 : 1 - left;
			if (done < 1) also?.(done);
			this.#set(done < 1 ? from + (offset - from) * done : offset);
			return done < 1;
		}, "app");
		this.#goal = offset;
		this.#finish = () => also?.(1);
	}

	close(): void {
		this.#halt();
		this.#mover = undefined;
	}

	#set(offset: number): void {
		if (offset === this.#offset) return;
		this.#offset = offset;
		this.notify();
	}

	/** Calls `step` for each frame with the milliseconds since the last, while it returns true. */
	#run(step: (passedMs: number) => boolean, mover: ScrollMover = "hand"): void {
		this.#halt();
		this.#mover = mover;
		let last = performance.now();
		const next = (now: number) => {
			const goesOn = step(Math.max(0, Math.min(64, now - last)));
			last = now;
			if (goesOn) this.#frame = requestAnimationFrame(next);
			else this.#rest();
		};
		this.#frame = requestAnimationFrame(next);
	}

	#halt(): void {
		cancelAnimationFrame(this.#frame);
		this.#frame = 0;
		this.#goal = undefined;
		const finish = this.#finish;
		this.#finish = undefined;
		finish?.();
	}

	#rest(): void {
		const mover = this.#mover;
		this.close();
		if (mover) this.rested(mover);
	}
}

function clamp(offset: number, end: number): number {
	return Math.min(Math.max(0, offset), end);
}
