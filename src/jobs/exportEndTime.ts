interface Sample {
	time: number;
	progress: number;
}

/** What a pace is measured by: enough to be one, and no older than it must be. */
const shortestMs = 500;
const leastGain = 0.03;
const longestMs = 10_000;

/** Works out from an export's newest progress when it will be done, also when it becomes slower. */
export class ExportEndTime {
	/** On the clock of `performance.now()`. */
	#expectedEnd?: number;
	#samples: Sample[] = [];

	/** None while it can't be told. */
	secondsLeft(now = performance.now()): number | undefined {
		const end = this.#expectedEnd;
		return end !== undefined && end > now ? (end - now) / 1000 : undefined;
	}

	onExportProgress(progress: number, now = performance.now()): void {
		if (progress <= 0.01 || progress >= 1) return;
		if (progress <= (this.#samples.at(-1)?.progress ?? 0)) return;
		this.#samples.push({ time: now, progress });
		while (this.#samples[1] && isPace(this.#samples[1], progress, now))
			this.#samples.shift();
		const [first] = this.#samples as [Sample];
		const time = now - first.time;
		const gain = progress - first.progress;
		if (time >= shortestMs && gain >= leastGain)
			this.#expectedEnd = now + ((1 - progress) * time) / gain;
	}
}

/** Whether what has happened since is enough to tell the pace. */
const isPace = (since: Sample, progress: number, now: number) =>
	now - since.time >= longestMs && progress - since.progress >= leastGain;
