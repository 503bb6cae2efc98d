// Runs on the browser's sound thread: hands on what the microphone hears, in small blocks.

declare const sampleRate: number;
declare class AudioWorkletProcessor {
	readonly port: MessagePort;
}
declare function registerProcessor(name: string, type: unknown): void;

export interface HeardBlock {
	samples: Float32Array<ArrayBuffer>;
	/** When its last sample came, in milliseconds since 1970. */
	endedMs: number;
}

const silence = new Float32Array(128);

class Recorder extends AudioWorkletProcessor {
	#samples = new Float32Array(Math.round(sampleRate / 50));
	#filled = 0;

	process([input]: Float32Array[][]): boolean {
		// Where the microphone sends nothing for a moment, the take goes on in time.
		const heard = input?.[0] ?? silence;
		for (const value of heard) {
			this.#samples[this.#filled++] = value;
			if (this.#filled < this.#samples.length) continue;
			const { length } = this.#samples;
			const block: HeardBlock = {
				samples: this.#samples,
				endedMs: Date.now(),
			};
			this.port.postMessage(block, [this.#samples.buffer]);
			this.#samples = new Float32Array(length);
			this.#filled = 0;
		}
		return true;
	}
}

registerProcessor("klipora-recorder", Recorder);
