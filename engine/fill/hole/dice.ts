/** The same for each run: whoever does it again gets the same picture. */
export class Dice {
	#state = 0x9e3779b9;

	/** A whole number from 0 up to, not including, `end`. */
	throw(end: number): number {
		let state = this.#state;
		state ^= state << 13;
		state ^= state >>> 17;
		state ^= state << 5;
		this.#state = state;
		return (state >>> 0) % end;
	}
}
