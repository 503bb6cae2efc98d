const taps = 24;
const phases = 256;
/** Band edge as a part of the lower rate's half: leaves room for the filter's slope. */
const passBand = 0.94;

/**
 * Turns a run of samples into another sample rate, block by block, by a windowed sinc
 * filter. Output sample n lies exactly at input position n × inputRate / outputRate.
 */
export class RateConverter {
	private readonly step: number;
	private readonly reach: number;
	private readonly table: Float32Array;
	/** The input samples that later output still needs, for each channel. */
	private kept: Float32Array[] = [];
	/** Input position of `kept`'s first sample. */
	private keptFrom: number;
	private produced = 0;

	constructor(inputRate: number, outputRate: number) {
		this.step = inputRate / outputRate;
		const band = passBand * Math.min(1, outputRate / inputRate);
		this.reach = Math.ceil(taps / 2 / Math.min(1, outputRate / inputRate));
		this.table = sincTable(this.reach, band);
		this.keptFrom = -this.reach;
	}

	push(channels: Float32Array[]): Float32Array[] {
		if (!this.kept.length)
			this.kept = channels.map(() => new Float32Array(this.reach));
		this.kept = channels.map((samples, channel) =>
			joined(this.kept[channel] ?? (this.kept[0] as Float32Array), samples),
		);
		const length = (this.kept[0] as Float32Array).length;
		const lastPosition = this.keptFrom + length - 1 - this.reach;
		const end = Math.floor(lastPosition / this.step) + 1;
		const count = Math.max(0, end - this.produced);
		const output = this.kept.map((samples) => this.filter(samples, count));
		this.produced += count;
		const needed =
			Math.floor(this.produced * this.step) - this.reach - this.keptFrom;
		const drop = Math.min(Math.max(0, needed), length);
		this.kept = this.kept.map((samples) => samples.slice(drop));
		this.keptFrom += drop;
		return output;
	}

	private filter(samples: Float32Array, count: number): Float32Array {
		const { table, reach, step } = this;
		const width = 2 * reach;
		const output = new Float32Array(count);
		for (let i = 0; i < count; i++) {
			const position = (this.produced + i) * step;
			const whole = Math.floor(position);
			const phase = Math.round((position - whole) * phases);
			const first = whole - reach + 1 - this.keptFrom;
			const row = phase * width;
			let sum = 0;
			for (let tap = 0; tap < width; tap++)
				sum += (samples[first + tap] as number) * (table[row + tap] as number);
			output[i] = sum;
		}
		return output;
	}
}

/** For each fraction of a sample, the weight of the samples around it. */
function sincTable(reach: number, band: number): Float32Array {
	const width = 2 * reach;
	const table = new Float32Array((phases + 1) * width);
	for (let phase = 0; phase <= phases; phase++) {
		let sum = 0;
		for (let tap = 0; tap < width; tap++) {
			const x = tap - reach + 1 - phase / phases;
			const angle = Math.PI * x * band;
			const sinc = x === 0 ? 1 : Math.sin(angle) / angle;
			const window = Math.cos((Math.PI * x) / (2 * reach)) ** 2;
			table[phase * width + tap] = sinc * window;
			sum += sinc * window;
		}
		for (let tap = 0; tap < width; tap++)
			table[phase * width + tap] = (table[phase * width + tap] as number) / sum;
	}
	return table;
}

function joined(first: Float32Array, second: Float32Array): Float32Array {
	const all = new Float32Array(first.length + second.length);
	all.set(first);
	all.set(second, first.length);
	return all;
}
