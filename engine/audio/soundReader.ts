import type { AudioSample } from "mediabunny";
import { RateConverter } from "./sampleRate.ts";
import { toStereo } from "./toStereo.ts";

export const soundRate = 48000;

/** What has sound that can be read from any time on. */
export interface SoundSource {
	sound(fromSec: number): AsyncGenerator<AudioSample, void, unknown>;
}

/** Decoded sound shorter apart than this is one run; more is a gap in the source. */
const seamSec = 0.02;
/** Waiting ahead is cheaper than starting the decoder anew up to this distance. */
const skipFrames = 2 * soundRate;
/** Sound kept behind the last read, for readers that look back a little. */
const behindFrames = soundRate / 2;

interface Stretch {
	from: number;
	left: Float32Array;
	right: Float32Array;
}

/**
 * The sound of one source as stereo samples at the project's rate, at any position.
 * Reading on from the last position decodes nothing twice.
 */
export class SoundReader {
	private blocks?: AsyncGenerator<AudioSample, void, unknown>;
	private ended = false;
	private converter?: RateConverter;
	private inputRate = 0;
	/** Source time at which the present run of blocks goes on. */
	private runEndSec = 0;
	private held: Stretch[] = [];
	private heldFrom = 0;
	private heldTo = 0;

	constructor(private readonly source: SoundSource) {}

	/** Samples from a source frame on; silence where the source has none. */
	async read(
		from: number,
		count: number,
	): Promise<[Float32Array, Float32Array]> {
		const isFarAhead = !this.ended && from > this.heldTo + skipFrames;
		if (!this.blocks || from < this.heldFrom || isFarAhead) this.start(from);
		this.forget(from - behindFrames);
		while (!this.ended && this.heldTo < from + count) await this.decode();
		const left = new Float32Array(count);
		const right = new Float32Array(count);
		for (const stretch of this.held) {
			const skip = Math.max(0, from - stretch.from);
			const at = Math.max(0, stretch.from - from);
			const end = skip + count - at;
			if (at >= count || skip >= stretch.left.length) continue;
			left.set(stretch.left.subarray(skip, end), at);
			right.set(stretch.right.subarray(skip, end), at);
		}
		return [left, right];
	}

	close(): void {
		void this.blocks?.return().catch(() => {});
		this.blocks = undefined;
		this.held = [];
	}

	private start(from: number): void {
		this.close();
		this.blocks = this.source.sound(Math.max(0, from / soundRate));
		this.ended = false;
		this.inputRate = 0;
		this.heldFrom = from;
		this.heldTo = from;
	}

	private forget(before: number): void {
		if (before <= this.heldFrom) return;
		this.heldFrom = Math.min(before, this.heldTo);
		this.held = this.held.filter(
			(stretch) => stretch.from + stretch.left.length > before,
		);
	}

	private async decode(): Promise<void> {
		const next = await this.blocks?.next();
		if (!next || next.done) {
			this.ended = true;
			return;
		}
		const sample = next.value;
		const { sampleRate, timestamp: timeSec, numberOfFrames: frames } = sample;
		const stereo = toStereo(channelsOf(sample));
		sample.close();
		let from = this.heldTo;
		if (
			sampleRate !== this.inputRate ||
			Math.abs(timeSec - this.runEndSec) > seamSec
		) {
			this.inputRate = sampleRate;
			this.converter =
				sampleRate === soundRate
					? undefined
					: new RateConverter(sampleRate, soundRate);
			from = Math.round(timeSec * soundRate);
			this.runEndSec = timeSec;
		}
		this.runEndSec += frames / sampleRate;
		const [left, right] = (this.converter?.push(stereo) ??
			stereo) as typeof stereo;
		this.held.push({ from, left, right });
		this.heldTo = from + left.length;
	}
}

function channelsOf(sample: AudioSample): Float32Array[] {
	return Array.from({ length: sample.numberOfChannels }, (_, planeIndex) => {
		const samples = new Float32Array(sample.numberOfFrames);
		sample.copyTo(samples, { planeIndex, format: "f32-planar" });
		return samples;
	});
}
