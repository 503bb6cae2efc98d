// Runs on the browser's sound thread: plays the blocks that the engine sends, one after
// the other, and tells when they are played.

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
	#blocks: { left: Float32Array; right: Float32Array }[] = [];
	/** Played samples of the first block. */
	#offset = 0;
	#frame = 0;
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

	#take({ run, left, right }: SoundMessage): void {
		if (run !== this.#run) {
			this.#run = run;
			this.#blocks = [];
			this.#offset = this.#frame = 0;
			this.#silent = true;
		}
		if (left && right) this.#blocks.push({ left, right });
	}

	process(_inputs: unknown, [output]: Float32Array[][]): boolean {
		const [left, right] = output as [Float32Array, Float32Array];
		let filled = 0;
		while (filled < left.length && this.#blocks[0]) {
			const block = this.#blocks[0];
			const count = Math.min(
				left.length - filled,
				block.left.length - this.#offset,
			);
			const end = this.#offset + count;
			left.set(block.left.subarray(this.#offset, end), filled);
			right.set(block.right.subarray(this.#offset, end), filled);
			filled += count;
			this.#offset = end;
			if (end < block.left.length) continue;
			this.#blocks.shift();
			this.#offset = 0;
		}
		if (filled) this.#report();
		this.#frame += filled;
		// After a gap the rest plays later than foretold, so it is told anew.
		this.#silent = filled < left.length;
		return true;
	}

	#report(): void {
		if (!this.#silent && currentTime - this.#reportedSec < reportEverySec)
			return;
		this.#reportedSec = currentTime;
		const report: SoundReport = {
			run: this.#run,
			frame: this.#frame,
			contextSec: currentTime,
		};
		this.#engine?.postMessage(report);
	}
}

registerProcessor("klipora-sound", SoundPlayer);
