/*
 * Checks noise removal on a real voice: a second of silence and the voice get random noise, are
 * encoded as an AAC film and go through `deNoise`. The decoded result is then measured for
 * loudness in the quiet and the spoken part, for length and for a shift in time.
 */
import {
	AudioSample,
	AudioSampleSource,
	BufferTarget,
	Mp4OutputFormat,
	Output,
} from "mediabunny";
import { beforeAll, expect, test } from "vitest";
import { provideAacEncoder } from "../../../../../engine/export/aacEncoder.ts";
import { startVersionMaker } from "../../../../native/versionMaker.ts";
import {
	loadLocalFiles,
	openLocalFile,
	writeLocalFile,
} from "../../../../platform/files/localFiles.ts";
import voiceFile from "../../fixtures/voice.ogg?url";

const rate = 48_000;
const quietSec = 1;

beforeAll(loadLocalFiles);

async function soundOf(file: Blob): Promise<Float32Array> {
	const context = new OfflineAudioContext(1, 1, rate);
	// Decoding resamples to the context's rate, so positions in all these arrays mean the same
	// time.
	const sound = await context.decodeAudioData(await file.arrayBuffer());
	return sound.getChannelData(0);
}

/** A second of nothing, then a voice. */
async function voice(): Promise<Float32Array> {
	const spoken = await soundOf(await (await fetch(voiceFile)).blob());
	const sound = new Float32Array(quietSec * rate + spoken.length);
	sound.set(spoken, quietSec * rate);
	return sound;
}

async function filmWith(sound: Float32Array): Promise<Blob> {
	await provideAacEncoder();
	const output = new Output({
		format: new Mp4OutputFormat(),
		target: new BufferTarget(),
	});
	const source = new AudioSampleSource({ codec: "aac", bitrate: 128_000 });
	output.addAudioTrack(source);
	await output.start();
	const shape = { format: "f32", numberOfChannels: 1 } as const;
	await source.add(
		new AudioSample({ ...shape, data: sound, sampleRate: rate, timestamp: 0 }),
	);
	await output.finalize();
	return new Blob([output.target.buffer as ArrayBuffer]);
}

const loudness = (sound: Float32Array, from: number, to: number) => {
	let sum = 0;
	for (let i = from; i < to; i++) sum += (sound[i] as number) ** 2;
	// Mean power in decibels; the tiny addend keeps pure silence at -120 instead of minus
	// infinity.
	return 10 * Math.log10(sum / (to - from) + 1e-12);
};

test("noise goes, and the voice stays as loud and in its time", async () => {
	const clean = await voice();
	// Noise between -0.05 and 0.05 has a mean power of about 0.00083, or -31 dB.
	const noisy = clean.map((value) => value + (Math.random() - 0.5) * 0.1);
	await writeLocalFile("projects/noise/noisy.mp4", await filmWith(noisy));
	const maker = startVersionMaker();
	const files = [
		"projects/noise/noisy.mp4",
		"projects/noise/clean.mp4",
	] as const;
	expect(await maker.calls.deNoise(...files, () => {})).toBe(true);
	maker.end();
	const before = await soundOf(await openLocalFile(files[0]));
	const after = await soundOf(await openLocalFile(files[1]));

	const quiet = [0.3 * rate, 0.9 * rate] as const;
	expect(
		loudness(before, ...quiet) - loudness(after, ...quiet),
	).toBeGreaterThan(20);
	const spoken = [quietSec * rate, clean.length - 2000] as const;
	const difference = loudness(clean, ...spoken) - loudness(after, ...spoken);
	expect(Math.abs(difference)).toBeLessThan(3);
	expect(Math.abs(after.length - before.length)).toBeLessThan(2100);

	// The sum is greatest where both sounds line up. The margin of 3000 samples exceeds the
	// largest shift, 2400, so the shifted index stays within the spoken part.
	const agreement = (shift: number) => {
		let sum = 0;
		for (let i = spoken[0] + 3000; i < spoken[1] - 3000; i += 3)
			sum += (clean[i] as number) * (after[i + shift] as number);
		return sum;
	};
	// From -2400 to 2388 samples in steps of 12, which is about 50 ms either way in steps of 0.25
	// ms.
	const shifts = Array.from({ length: 400 }, (_, i) => (i - 200) * 12);
	const best = shifts.reduce((a, b) => (agreement(b) > agreement(a) ? b : a));
	// Below 96 samples, so at most seven steps off.
	expect(Math.abs(best / rate)).toBeLessThan(0.002);
});
