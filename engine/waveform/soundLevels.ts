import { TrackMedia } from "../media/film/trackMedia.ts";
import type { Media } from "../media/media.ts";

/** From 0 to 1, by decibels: how far the sound swings up and down in each step. */
export interface SoundLevels {
	upper: Float32Array<ArrayBuffer>;
	lower: Float32Array<ArrayBuffer>;
	/** How far its loudest moment swings: 1 is full scale. */
	peak: number;
}

const quietestDecibels = -60;

/** How loud a sound is between two times, in `perSecond` steps a second. */
export async function soundLevels(
	media: Media,
	fromSec: number,
	toSec: number,
	perSecond: number,
): Promise<SoundLevels> {
	const count = Math.ceil((toSec - fromSec) * perSecond);
	const upper = new Float32Array(count);
	const lower = new Float32Array(count);
	const hear = (samples: Float32Array, timeSec: number, rate: number) => {
		let at = Math.max(0, Math.round((fromSec - timeSec) * rate));
		while (at < samples.length) {
			const step = Math.floor(
				(timeSec - fromSec + at / rate) * perSecond + 1e-6,
			);
			if (step >= count) return;
			const next = ((step + 1) / perSecond + fromSec - timeSec) * rate;
			const end = Math.min(samples.length, Math.max(at + 1, Math.round(next)));
			let high = upper[step] as number;
			let low = -(lower[step] as number);
			for (; at < end; at++) {
				const value = samples[at] as number;
				if (value > high) high = value;
				else if (value < low) low = value;
			}
			upper[step] = high;
			lower[step] = -low;
		}
	};
	if (media instanceof TrackMedia) await media.hear(fromSec, toSec, hear);
	let peak = 0;
	for (const swings of [upper, lower])
		for (const swing of swings) if (swing > peak) peak = swing;
	return { upper: upper.map(levelOf), lower: lower.map(levelOf), peak };
}

function levelOf(swing: number): number {
	if (swing <= 0) return 0;
	const decibels = 20 * Math.log10(swing);
	return Math.min(1, Math.max(0, 1 - decibels / quietestDecibels));
}
