import { FillingJudge } from "./fillingJudge.ts";

/** What passes before a thing is gone after so many seconds. */
const longestPassingSec = 0.8;

/** How well it went. */
export interface Erasure {
	/** In how many pictures it was taken away, of those in which it may have been. */
	erased: number;
	sought: number;
	/** In how many of these it was left, for it lies over a face. */
	overFaces: number;
	/** From then on it may be seen again. */
	lostSec?: number;
	/** People may see that something is missing. */
	isDoubtful: boolean;
}

/** Notes for each picture of a film whether a thing was found and taken away. */
export class ErasureReport {
	readonly judge = new FillingJudge();
	#erased = 0;
	#sought = 0;
	#overFaces = 0;
	#lostSec?: number;
	/** Since when it can't be seen, and in how many pictures. */
	#hiddenSec: number | undefined;
	#hidden = 0;

	get erased(): number {
		return this.#erased;
	}

	/** Something passes before what stays in its place. */
	get isHidden(): boolean {
		return this.#hidden > 0;
	}

	note(isFound: boolean, timeSec: number): void {
		this.#sought++;
		if (isFound) {
			this.#erased++;
			this.#hiddenSec = undefined;
			return;
		}
		this.#hiddenSec ??= timeSec;
		if (timeSec - this.#hiddenSec > longestPassingSec)
			this.#lostSec ??= this.#hiddenSec;
	}

	/** It is where it was, whether it can be seen or not. */
	noteInPlace(): void {
		this.#sought++;
		this.#erased++;
	}

	/** It isn't there to be found. */
	noteGone(): void {
		this.#hiddenSec = undefined;
	}

	/** What has passed shows the thing again, as it was. */
	noteHidden(isHidden: boolean, timeSec: number): void {
		this.#hidden = isHidden ? this.#hidden + 1 : 0;
		this.#hiddenSec = isHidden ? (this.#hiddenSec ?? timeSec) : undefined;
	}

	/** It was found, and left all the same. */
	noteUnclear(timeSec: number): void {
		if (this.#erased > 1) this.#erased--;
		this.#lostSec ??= timeSec;
	}

	noteOverFace(timeSec: number): void {
		this.#overFaces++;
		this.#lostSec ??= timeSec;
	}

	/** After the last picture. */
	erasure(lostSec = this.#lostSec): Erasure {
		const sec = lostSec ?? (this.#hidden ? this.#hiddenSec : undefined);
		const erased = this.#erased;
		return {
			sought: this.#sought,
			overFaces: this.#overFaces,
			isDoubtful: this.judge.isDoubtful,
			erased: Math.max(Math.min(1, erased), erased - this.#hidden),
			...(sec !== undefined && { lostSec: sec }),
		};
	}
}
