/** Whether a word is still to be said, is being said, or has been. */
export type Saying = "coming" | "now" | "past";

/** Words without times of their own are read as fast as this. */
const readingSec = 0.32;

/** When each word of a text is said. */
export class Voice {
	constructor(
		/** Of each word, in seconds from the text's first moment. */
		private readonly times: readonly number[],
		private readonly count: number,
	) {}

	startOf(word: number): number {
		const { times, count } = this;
		if (!times.length) return word * readingSec;
		if (word >= count) return Number.POSITIVE_INFINITY;
		// Devices may divide words differently where no blanks stand between them.
		const same = Math.floor((word * times.length) / count);
		return times[same] as number;
	}

	/** The one that is being said, or was said last. */
	wordAt(timeSec: number): number {
		let word = 0;
		while (word + 1 < this.count && this.startOf(word + 1) <= timeSec) word++;
		return word;
	}

	stateOf(word: number, timeSec: number): Saying {
		const now = this.wordAt(timeSec);
		if (word === now) return "now";
		return word < now ? "past" : "coming";
	}

	/** When the last word has been said for long enough to come to rest. */
	get endSec(): number {
		return this.startOf(this.count - 1) + 1;
	}
}
