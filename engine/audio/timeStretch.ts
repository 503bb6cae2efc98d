/** Reads stereo samples of the source; silence outside it. */
type ReadSound = (
	from: number,
	count: number,
) => Promise<[Float32Array, Float32Array]>;

/** Output samples that one window contributes on either side of its middle. */
const hop = 1024;
/** How far a window may move to fit on the one before it. */
const search = 640;
const coarse = 8;

const fadeIn = Float32Array.from(
	{ length: hop },
	(_, i) => 0.5 - 0.5 * Math.cos((Math.PI * (i + 0.5)) / hop),
);

/**
 * Sound at another speed with its pitch kept. Short windows are taken from where the
 * time map points, each moved a little so that its waves continue those of the window
 * before, and faded into one another. Because every window starts from the time map,
 * sound and picture never part, however the speed changes.
 */
export class TimeStretch {
	/** The window that the next one continues: its second half, and where it came from. */
	private tail?: { window: number; from: number; sound: Float32Array[] };
	private made?: { window: number; sound: Float32Array[] };

	constructor(
		private readonly readSound: ReadSound,
		/** The source position that belongs to an output position. */
		private readonly sourceAt: (frame: number) => number,
	) {}

	async read(
		from: number,
		count: number,
	): Promise<[Float32Array, Float32Array]> {
		const left = new Float32Array(count);
		const right = new Float32Array(count);
		for (let at = from; at < from + count; ) {
			const window = Math.floor(at / hop);
			const [windowLeft, windowRight] = await this.window(window);
			const skip = at - window * hop;
			const take = Math.min(hop - skip, from + count - at);
			left.set(
				(windowLeft as Float32Array).subarray(skip, skip + take),
				at - from,
			);
			right.set(
				(windowRight as Float32Array).subarray(skip, skip + take),
				at - from,
			);
			at += take;
		}
		return [left, right];
	}

	/** Output samples from window × hop on: the last window fading into this one. */
	private async window(window: number): Promise<Float32Array[]> {
		if (this.made?.window === window) return this.made.sound;
		if (this.tail?.window !== window) {
			const from = Math.round(this.sourceAt(window * hop));
			this.tail = {
				window,
				from,
				sound: await this.readSound(from, hop),
			};
		}
		const { tail } = this;
		const wanted = Math.round(this.sourceAt((window + 1) * hop)) - hop;
		const around = await this.readSound(wanted - search, 2 * (hop + search));
		const shift = bestShift(tail.sound, around, tail.from - wanted + search);
		const sound = around.map((samples, channel) => {
			const before = tail.sound[channel] as Float32Array;
			return before.map((value, i) => {
				const rise = fadeIn[i] as number;
				return value * (1 - rise) + (samples[shift + i] as number) * rise;
			});
		});
		this.tail = {
			window: window + 1,
			from: wanted - search + shift + hop,
			sound: around.map((samples) =>
				samples.slice(shift + hop, shift + 2 * hop),
			),
		};
		this.made = { window, sound };
		return sound;
	}
}

/** Where in `around` the sound continues most like `tail`. */
function bestShift(
	tail: Float32Array[],
	around: Float32Array[],
	natural: number,
): number {
	// The source itself goes on here: nothing can fit better.
	if (natural >= 0 && natural <= 2 * search) return natural;
	const wanted = mono(tail);
	const offered = mono(around);
	let best = search;
	let bestLikeness = Number.NEGATIVE_INFINITY;
	const tryShift = (shift: number, step: number) => {
		let product = 0;
		let energy = 1e-9;
		for (let i = 0; i < hop; i += step) {
			const value = offered[shift + i] as number;
			product += value * (wanted[i] as number);
			energy += value * value;
		}
		const likeness = product / Math.sqrt(energy);
		if (likeness > bestLikeness) {
			bestLikeness = likeness;
			best = shift;
		}
	};
	for (let shift = 0; shift <= 2 * search; shift += coarse) tryShift(shift, 4);
	const middle = best;
	bestLikeness = Number.NEGATIVE_INFINITY;
	for (
		let shift = Math.max(0, middle - coarse);
		shift <= Math.min(2 * search, middle + coarse);
		shift++
	)
		tryShift(shift, 1);
	return best;
}

function mono([left, right]: Float32Array[]): Float32Array {
	return (left as Float32Array).map(
		(value, i) => value + (right?.[i] as number),
	);
}
