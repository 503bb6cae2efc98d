import type { Media } from "../media/media.ts";

/** From 0 to 1, by decibels: how far the sound swings up and down in each step. */
export interface SoundLevels {
	upper: Float32Array;
	lower: Float32Array;
}

const quietestDecibels = -60;
const mostLevels = 10000;

export async function soundLevels(
	media: Media,
	perSecond: number,
): Promise<SoundLevels> {
	const wanted = Math.ceil(media.info.duration * perSecond);
	const count = Math.min(Math.max(1, wanted), mostLevels);
	const rate = count / media.info.duration;
	const upper = new Float32Array(count);
	const lower = new Float32Array(count);
	for await (const sample of media.sound(0)) {
		const { timestamp, numberOfFrames, sampleRate } = sample;
		const values = new Float32Array(numberOfFrames);
		sample.copyTo(values, { planeIndex: 0, format: "f32-planar" });
		sample.close();
		for (const [index, value] of values.entries()) {
			const step = Math.floor((timestamp + index / sampleRate) * rate);
			if (step < 0 || step >= count) continue;
			if (value > (upper[step] as number)) upper[step] = value;
			else if (-value > (lower[step] as number)) lower[step] = -value;
		}
	}
	return { upper: upper.map(levelOf), lower: lower.map(levelOf) };
}

function levelOf(swing: number): number {
	if (swing <= 0) return 0;
	const decibels = 20 * Math.log10(swing);
	return Math.min(1, Math.max(0, 1 - decibels / quietestDecibels));
}
