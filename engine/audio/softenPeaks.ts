/** The loudest that is let through: encoders add a little to it. */
const fullLevel = 0.97;
/** Samples that have to be known ahead: the sound gets quieter before a peak comes. */
export const peakAhead = 480;
const fall = 1 / peakAhead;
/** Afterwards it takes a third of a second from silence to its whole level. */
const rise = 1 / 16_000;

/**
 * What is louder than any speaker can play would crackle. Around such moments the sound
 * is turned down, both sides alike, and slowly enough that nobody hears a step. Returns
 * the gain at `count`, where the next samples go on; the rest only tells what comes.
 */
export function softenPeaks(
	[left, right]: readonly [Float32Array, Float32Array],
	count: number,
	gainBefore: number,
): number {
	const gains = new Float32Array(left.length);
	let gain = 1;
	for (let i = left.length - 1; i >= 0; i--) {
		const peak = Math.max(
			Math.abs(left[i] as number),
			Math.abs(right[i] as number),
		);
		gain = Math.min(1, gain + fall, peak > fullLevel ? fullLevel / peak : 1);
		gains[i] = gain;
	}
	gain = gainBefore;
	for (let i = 0; i < count; i++) {
		gain = Math.min(gains[i] as number, gain + rise);
		if (gain === 1) continue;
		(left[i] as number) *= gain;
		(right[i] as number) *= gain;
	}
	return gain;
}
