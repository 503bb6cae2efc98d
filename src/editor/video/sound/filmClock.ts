/**
 * Compares the film's time with the time of day while the film plays. Its sound may
 * stand still for a moment, mostly at the start; what held for most of the time counts.
 */
export class FilmClock {
	#offsets: number[] = [];

	/** The playhead was there at a time, in seconds since 1970. */
	hear(playheadSec: number, atSec: number): void {
		this.#offsets.push(playheadSec - atSec);
	}

	/** The film's time minus the time of day, in seconds; nothing while nobody knows. */
	get offsetSec(): number | undefined {
		return this.#offsets.sort((a, b) => a - b)[this.#offsets.length >> 1];
	}
}
