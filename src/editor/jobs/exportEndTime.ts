interface Sample {
	time: number;
	progress: number;
}

const shortestMs = 500;
const leastGain = 0.03;

/** Works out from an export's progress when it will be done. */
export class ExportEndTime {
	/** On the clock of `performance.now()`. */
	#expectedEnd?: number;
	#first?: Sample;
	#lastProgress = 0;
	#lastEstimate = 0;

	/** None while it can't be told. */
	secondsLeft(now = performance.now()): number | undefined {
		const end = this.#expectedEnd;
		return end !== undefined && end > now ? (end - now) / 1000 : undefined;
	}

	onExportProgress(progress: number, now = performance.now()): void {
		if (progress <= 0.01 || progress >= 1) return;
		if (progress <= this.#lastProgress) return;
		this.#lastProgress = progress;
		const first = this.#first;
		const expected = this.#expectedEnd;
		if (!first || (expected !== undefined && expected <= now)) {
			// It became slower than it was: its pace is measured anew.
			this.#first = { time: now, progress };
			this.#expectedEnd = undefined;
			return;
		}
		const gain = progress - first.progress;
		if (now - Math.max(first.time, this.#lastEstimate) < shortestMs) return;
		if (gain < leastGain) return;
		this.#lastEstimate = now;
		const end = now + ((1 - progress) * (now - first.time)) / gain;
		// A time that moves away again is worse than one that comes early.
		this.#expectedEnd = Math.min(end, expected ?? end);
	}
}
