import type { Size } from "../render/placement.ts";
import { type Filling, isSeen, isSmearOfLetters } from "./isSeen.ts";

/** Smears mostly come later: pictures are looked at this far apart. */
const everySec = 0.5;

/** Looks at some pictures of a film as a stranger would: can one see that something is missing? */
export class FillingJudge {
	#nextSec = Number.NEGATIVE_INFINITY;
	#looks = 0;
	#doubts = 0;

	look(
		timeSec: number,
		filling: Filling,
		isLetters: boolean,
		/** The picture that it lies over. */
		draw: () => CanvasImageSource & Size,
	): void {
		if (timeSec < this.#nextSec) return;
		this.#nextSec = timeSec + everySec;
		this.#looks++;
		const judge = isLetters ? isSmearOfLetters : isSeen;
		if (judge(draw(), filling)) this.#doubts++;
	}

	/** Nobody sees a few pictures among many. */
	get isDoubtful(): boolean {
		return this.#doubts > this.#looks / 3;
	}
}
