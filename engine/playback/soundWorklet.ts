// Runs on the browser's sound thread: plays the blocks that the engine sends, one after
// the other, and tells when they are played.

import { SoundQueue } from "./soundQueue.ts";

declare const currentTime: number;
declare class AudioWorkletProcessor {
	readonly port: MessagePort;
}
declare function registerProcessor(name: string, type: unknown): void;

/** What the engine sends; a new `run` forgets everything that is still waiting. */
export type SoundMessage = {
	run: number;
	left?: Float32Array;
	right?: Float32Array;
	/** It takes the place of what waits from this frame on. */
	from?: number;
};

/** Sample `frame` of a run is played at `contextSec` on the sound's own clock. */
export interface SoundReport {
	run: number;
	frame: number;
	contextSec: number;
}

const reportEverySec = 0.02;

class SoundPlayer extends AudioWorkletProcessor {
	#engine?: MessagePort;
	#run = 0;
	#queue = new SoundQueue();
	#reportedSec = 0;
	#silent = true;

	constructor() {
		super();
		this.port.onmessage = ({ data }: MessageEvent<MessagePort>) => {
			this.#engine = data;
			data.onmessage = ({ data }: MessageEvent<SoundMessage>) =>
				this.#take(data);
		};
	}

	#take({ run, left, right, from }: SoundMessage): void {
		if (run !== this.#run) {
			this.#run = run;
			this.#queue.clear();
			this.#silent = true;
		}
		if (!left || !right) return;
		if (from === undefined) this.#queue.push([left, right]);
		else this.#queue.replaceFrom(from, [left, right]);
	}

	process(_inputs: unknown, [output]: Float32Array[][]): boolean {
		const [left, right] = output as [Float32Array, Float32Array];
		const frame = this.#queue.played;
		const filled = this.#queue.read([left, right]);
		if (filled) this.#report(frame);
		// After a gap the rest plays later than foretold, so it is told anew.
		this.#silent = filled < left.length;
		return true;
	}

	#report(frame: number): void {
		if (!this.#silent && currentTime - this.#reportedSec < reportEverySec)
			return;
		this.#reportedSec = currentTime;
		const report: SoundReport = {
			run: this.#run,
			frame,
			contextSec: currentTime,
		};
		this.#engine?.postMessage(report);
	}
}

registerProcessor("klipora-sound", SoundPlayer);
