import type { WaveformReader } from "../../engine/waveform/waveformReader.ts";
import { EngineWorker } from "../../engine/worker/engineWorker.ts";
import { localContentOf } from "../platform/files/localFiles.ts";
import { logWarning } from "../platform/log/appLog.ts";
import { Notifier } from "../platform/notifier.ts";
import { appFiles } from "./appFiles.ts";

const perSecond = 50;
/** Long enough that opening the file does not count, short enough to be there soon. */
const pieceSec = 60;
/** The picture and the page need the others. */
const mostThreads = Math.max(1, Math.min(6, navigator.hardwareConcurrency - 2));
const restAfterSec = 10;

/** How loud a sound is, from 0 to 1 by decibels. It comes in pieces and tells of each. */
export class Waveform extends Notifier {
	readonly perSecond = perSecond;
	upper = new Float32Array();
	lower = new Float32Array();
	measuredSec = 0;
	/** How far the loudest moment swings, 1 is full scale; resolves with the last piece. */
	readonly peak: Promise<number>;

	constructor(measure: (waveform: Waveform) => Promise<number>) {
		super();
		this.peak = measure(this);
		this.peak.catch(() => {});
	}
}

/** Measures sounds beside everything else; long ones in several threads. */
class Waveforms {
	#known = new Map<string, Waveform>();
	#threads = Array.from(
		{ length: mostThreads },
		() =>
			new EngineWorker<WaveformReader>(
				() =>
					new Worker(
						new URL("../../engine/waveform/main.ts", import.meta.url),
						{
							type: "module",
							name: "waveform",
						},
					),
				appFiles,
				{ restAfterSec },
			),
	);

	/** Copies of a file share one. */
	of(path: string): Waveform {
		const content = localContentOf(path) ?? path;
		let waveform = this.#known.get(content);
		if (!waveform) {
			waveform = new Waveform((empty) => this.#measure(path, empty));
			this.#known.set(content, waveform);
			waveform.peak.catch((error) => {
				this.#known.delete(content);
				logWarning(`No waveform of ${path}`, error);
			});
		}
		return waveform;
	}

	async #measure(path: string, waveform: Waveform): Promise<number> {
		const [first] = this.#threads as [EngineWorker<WaveformReader>];
		const durationSec = await first.calls.duration(path);
		const steps = Math.ceil(durationSec * perSecond);
		waveform.upper = new Float32Array(steps);
		waveform.lower = new Float32Array(steps);
		let peak = 0;
		let next = 0;
		const work = async ({ calls }: EngineWorker<WaveformReader>) => {
			while (next < durationSec) {
				const from = next;
				next += pieceSec;
				const to = Math.min(next, durationSec);
				const piece = await calls.levels(path, from, to, perSecond);
				const at = from * perSecond;
				waveform.upper.set(piece.upper.subarray(0, steps - at), at);
				waveform.lower.set(piece.lower.subarray(0, steps - at), at);
				peak = Math.max(peak, piece.peak);
				waveform.measuredSec += to - from;
				waveform.notify();
			}
		};
		// Whoever looks at a thread starts it.
		const pieces = Math.ceil(durationSec / pieceSec);
		await Promise.all(this.#threads.slice(0, pieces).map(work));
		return peak;
	}
}

export const waveforms = new Waveforms();
