import { Notifier } from "../../platform/notifier.ts";
import { type Layer, layers } from "./layerStack.ts";

/** Something that the user asked for and that is still running. */
interface BusyRun {
	/** Tells how far it is, from 0 to 1. */
	report: (progress: number) => void;
	end: () => void;
}

interface Run {
	/** What was on top when it began: the run covers that, and nothing that opens later. */
	layer: Layer | undefined;
	label: string | undefined;
	progress: number | undefined;
	/** It has lasted long enough to be worth showing. */
	isLong: boolean;
}

class Busy extends Notifier {
	#runs: Run[] = [];

	/** Notes a run; after `delay` milliseconds it covers the screen it began on. */
	begin(label: string | undefined, delay: number): BusyRun {
		const run: Run = {
			layer: layers.top,
			label,
			progress: undefined,
			isLong: false,
		};
		this.#runs.push(run);
		const timer = setTimeout(() => {
			run.isLong = true;
			this.notify();
		}, delay);
		return {
			report: (progress) => {
				const percent = Math.trunc(Math.min(1, Math.max(0, progress)) * 100);
				if (percent === run.progress) return;
				run.progress = percent;
				if (run.isLong) this.notify();
			},
			end: () => {
				clearTimeout(timer);
				this.#runs = this.#runs.filter((other) => other !== run);
				this.notify();
			},
		};
	}

	get isRunning(): boolean {
		return this.#runs.length > 0;
	}

	/** What covers the screen now, if anything: the latest label and percentage count. */
	get shown(): { label?: string; percent?: number } | undefined {
		const runs = this.#runs.filter(
			({ isLong, layer }) => isLong && !(layer?.isOpen && layers.top !== layer),
		);
		if (runs.length === 0) return undefined;
		return {
			label: runs.findLast(({ label }) => label !== undefined)?.label,
			percent: runs.findLast(({ progress }) => progress !== undefined)
				?.progress,
		};
	}
}

export const busy = new Busy();
