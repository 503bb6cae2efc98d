import { type DenoiseState, Rnnoise } from "@shiguredo/rnnoise-wasm";
import { AudioSample } from "mediabunny";

/** The only rate at which it knows voices. */
export const noiseFilterRate = 48_000;
/** It gives each sound back this many frames later. */
const delayFrames = 2;
const fullScale = 32_768;

/** Takes wind, hum and hiss out of a sound and leaves the voices. */
export class NoiseFilter {
	readonly #frame: number;
	/** One for each side, for what is heard on one must not change the other. */
	readonly #sides: { state: DenoiseState; waiting: Float32Array }[] = [];
	#passed = 0;

	private constructor(
		private readonly rnnoise: Rnnoise,
		/** When the sound ends: then nothing is held back any more. */
		private readonly endSec: number,
	) {
		this.#frame = rnnoise.frameSize;
	}

	static async load(endSec: number): Promise<NoiseFilter> {
		return new NoiseFilter(await Rnnoise.load(), endSec);
	}

	/** Samples in their order; what comes back may end a little earlier. */
	filter(sample: AudioSample): AudioSample | null {
		const { timestamp, duration, numberOfFrames, numberOfChannels } = sample;
		const isLast = timestamp + duration > this.endSec - 0.01;
		const rest = isLast ? (delayFrames + 1) * this.#frame : 0;
		const sides = Array.from({ length: numberOfChannels }, (_, planeIndex) => {
			const samples = new Float32Array(numberOfFrames + rest);
			const options = { planeIndex, format: "f32-planar" } as const;
			sample.copyTo(samples.subarray(0, numberOfFrames), options);
			return samples;
		});
		const waiting = this.#sides[0]?.waiting.length ?? 0;
		const filtered = sides.map((samples, side) => this.#pass(side, samples));
		const frames = (filtered[0]?.length ?? 0) / this.#frame;
		const early = Math.min(frames, Math.max(0, delayFrames - this.#passed));
		this.#passed += frames;
		const length = (frames - early) * this.#frame;
		if (length <= 0) return null;
		const data = new Float32Array(length * numberOfChannels);
		for (const [side, samples] of filtered.entries())
			data.set(samples.subarray(early * this.#frame), side * length);
		const late = waiting + (delayFrames - early) * this.#frame;
		return new AudioSample({
			data,
			format: "f32-planar",
			numberOfChannels,
			sampleRate: noiseFilterRate,
			timestamp: timestamp - late / noiseFilterRate,
		});
	}

	/** Filters as many whole frames as there are; the rest waits for more. */
	#pass(side: number, samples: Float32Array): Float32Array {
		this.#sides[side] ??= {
			state: this.rnnoise.createDenoiseState(),
			waiting: new Float32Array(),
		};
		const { state, waiting } = this.#sides[side];
		const all = new Float32Array(waiting.length + samples.length);
		all.set(waiting);
		all.set(samples, waiting.length);
		const end = all.length - (all.length % this.#frame);
		const frame = new Float32Array(this.#frame);
		for (let at = 0; at < end; at += this.#frame) {
			for (let i = 0; i < frame.length; i++)
				frame[i] = (all[at + i] as number) * fullScale;
			state.processFrame(frame);
			for (let i = 0; i < frame.length; i++)
				all[at + i] = (frame[i] as number) / fullScale;
		}
		this.#sides[side].waiting = all.slice(end);
		return all.subarray(0, end);
	}
}
