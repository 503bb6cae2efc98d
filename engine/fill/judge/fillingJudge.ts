/** Smears mostly come later: pictures are looked at this far apart. */
const everySec = 0.5;

/** Looks at some pictures of a film as a stranger would: can one see that something is missing? */
export class FillingJudge {
	#nextSec = Number.NEGATIVE_INFINITY;
	#looks = 0;
	#doubts = 0;

	look(timeSec: number, isSeen: () => boolean): void {
		if (timeSec < this.#nextSec) return;
		this.#nextSec = timeSec + everySec;
		this.#looks++;
		if (isSeen()) this.#doubts++;
	}

	/** Nobody sees a few pictures among many. */
	get isDoubtful(): boolean {
		return this.#doubts > this.#looks / 3;
	}
}
