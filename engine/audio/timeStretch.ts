import {
	playedSecondsOf,
	type Speed,
	sourceOffsetAt,
	usableSpeed,
} from "../render/timeMap.ts";
import { soundRate } from "./soundReader.ts";
import { giveBack, type Stretcher, takeStretcher } from "./stretcher.ts";

type Stereo = [Float32Array, Float32Array];

/** Reads stereo samples from a position on; silence where there are none. */
type ReadSound = (from: number, count: number) => Promise<Stereo>;

/** Samples that are made at once, and the most that are read for them. */
const step = 512;
const roomSamples = 8192;
/** Beyond that, short sounds get lost or are smeared: it is done in two steps. */
const mostAtOnce = 2;

/** Sound at another speed with its pitch kept, in step with the picture. */
export class TimeStretch {
	private constructor(private readonly stages: readonly Stage[]) {}

	/** `readSound` counts from where the speed begins. */
	static async open(readSound: ReadSound, speed: Speed): Promise<TimeStretch> {
		const stages: Stage[] = [];
		let read = readSound;
		for (const part of partsOf(speed)) {
			const stage = new Stage(await takeStretcher(), read, part);
			stages.push(stage);
			read = (from, count) => stage.read(from, count);
		}
		return new TimeStretch(stages);
	}

	read(from: number, count: number): Promise<Stereo> {
		return (this.stages.at(-1) as Stage).read(from, count);
	}

	close(): void {
		for (const stage of this.stages) stage.close();
	}
}

/** Speeds that have the same effect one after the other. */
function partsOf({ speedFactor, speedSegments }: Speed): Speed[] {
	const segments = (
		speedSegments?.length
			? speedSegments
			: [{ sourceEndSec: 0, speed: speedFactor }]
	).map(({ sourceEndSec, speed }, index, all) => ({
		// What lies behind the end is looked at, too.
		sourceEndSec: index < all.length - 1 ? sourceEndSec : Infinity,
		speed: usableSpeed(speed),
	}));
	const isModerate = segments.every(
		({ speed }) => speed <= mostAtOnce && speed >= 1 / mostAtOnce,
	);
	if (isModerate) return [{ speedFactor: 1, speedSegments: segments }];
	const half = segments.map((segment) => ({
		...segment,
		speed: Math.sqrt(segment.speed),
	}));
	const first = { speedFactor: 1, speedSegments: half };
	const second = half.map((segment) => ({
		...segment,
		sourceEndSec: playedSecondsOf(first, segment.sourceEndSec),
	}));
	return [first, { speedFactor: 1, speedSegments: second }];
}

class Stage {
	/** The sample that comes next, and how far the source was read for it. */
	private next?: number;
	private readTo = 0;
	private isClosed = false;
	private readonly memory: number;
	private readonly before: number;
	private readonly behind: number;

	constructor(
		private readonly stretcher: Stretcher,
		private readonly readSound: ReadSound,
		private readonly speed: Speed,
	) {
		this.memory = stretcher._setBuffers(2, roomSamples);
		this.before = stretcher._inputLatency();
		this.behind = stretcher._outputLatency();
	}

	async read(from: number, count: number): Promise<Stereo> {
		if (from !== this.next) await this.start(from);
		const sound: Stereo = [new Float32Array(count), new Float32Array(count)];
		for (let at = 0; at < count; at += step) {
			const made = await this.make(Math.min(step, count - at));
			for (const side of [0, 1] as const) sound[side].set(made[side], at);
		}
		return sound;
	}

	close(): void {
		if (!this.isClosed) giveBack(this.stretcher);
		this.isClosed = true;
	}

	/** It needs a run-up: each moment is made of what lies around it. */
	private async start(from: number): Promise<void> {
		const runUp = this.before + this.behind;
		this.next = from - runUp;
		this.readTo = this.neededFor(this.next) - runUp;
		const speed = (this.neededFor(from) - this.neededFor(this.next)) / runUp;
		await this.give(this.neededFor(this.next), (inputs) => {
			this.stretcher._reset();
			this.stretcher._seek(inputs, speed);
		});
		while (this.next < from) await this.make(Math.min(step, from - this.next));
	}

	private async make(count: number): Promise<Stereo> {
		const end = (this.next as number) + count;
		await this.give(this.neededFor(end), (inputs) =>
			this.stretcher._process(inputs, count),
		);
		this.next = end;
		return [this.samples(2, count).slice(), this.samples(3, count).slice()];
	}

	/** How far the source has to be known for all samples before this one. */
	private neededFor(frame: number): number {
		const sec = (frame + this.behind) / soundRate;
		return (
			Math.round(sourceOffsetAt(this.speed, sec) * soundRate) + this.before
		);
	}

	private async give(to: number, use: (inputs: number) => void): Promise<void> {
		const count = Math.min(roomSamples, to - this.readTo);
		const sound = await this.readSound(to - count, count);
		// Somebody else may have the program by now.
		if (this.isClosed) return;
		for (const side of [0, 1] as const)
			this.samples(side, count).set(sound[side]);
		use(count);
		this.readTo = to;
	}

	/** The program's own memory: left and right, first what it gets, then what it gives. */
	private samples(place: number, count: number): Float32Array {
		const { buffer } = this.stretcher.HEAP8;
		const bytes = Float32Array.BYTES_PER_ELEMENT;
		return new Float32Array(
			buffer,
			this.memory + place * roomSamples * bytes,
			count,
		);
	}
}
