/*
 * Plays a long silent WAV through openTracks while its bytes arrive slowly and in pieces, and
 * counts how often a stream of a blob is begun. Few streams for the whole sound mean that reading
 * went on where it was.
 */
import {
	AudioSample,
	AudioSampleSource,
	BufferTarget,
	Output,
	WavOutputFormat,
} from "mediabunny";
import { expect, onTestFinished, test, vi } from "vitest";
import { openTracks } from "./film/openTracks.ts";

const pieceBytes = 2 ** 16;

test("whoever reads on goes on at the same place of the file", async () => {
	const file = await silence(100);
	const { stream } = Blob.prototype;
	const streams = vi
		.spyOn(Blob.prototype, "stream")
		.mockImplementation(function (this: Blob) {
			return stream.call(this).pipeThrough(inPieces());
		});
	// Only setTimeout is faked: the pieces wait for setImmediate, which has to go on by itself.
	vi.useFakeTimers({ toFake: ["setTimeout"] });
	onTestFinished(() => {
		vi.useRealTimers();
		streams.mockRestore();
	});
	const media = await openTracks(file, "anyhow");
	let heardSec = 0;
	for await (const sample of media.sound(0)) {
		heardSec += sample.duration;
		sample.close();
		// Whatever was put off until the file has its rest.
		vi.advanceTimersByTime(100);
	}
	media.close();
	expect(heardSec).toBeCloseTo(100);
	expect(streams.mock.calls.length).toBeLessThan(5);
});

/** Browsers hand over large files in pieces, and take their time for each. */
const inPieces = () =>
	new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
		async transform(bytes, pieces) {
			for (let at = 0; at < bytes.length; at += pieceBytes) {
				await new Promise(setImmediate);
				pieces.enqueue(bytes.subarray(at, at + pieceBytes));
			}
		},
	});

async function silence(seconds: number): Promise<Blob> {
	// At 48,000 samples of two bytes a second, 100 seconds make 9.6 MB, more than the 8 MB that
	// the source keeps at hand.
	const target = new BufferTarget();
	const output = new Output({ format: new WavOutputFormat(), target });
	const sound = new AudioSampleSource({ codec: "pcm-s16" });
	output.addAudioTrack(sound);
	await output.start();
	const sampleRate = 48_000;
	const sample = new AudioSample({
		data: new Float32Array(seconds * sampleRate),
		format: "f32",
		numberOfChannels: 1,
		sampleRate,
		timestamp: 0,
	});
	await sound.add(sample);
	await output.finalize();
	return new Blob([target.buffer as ArrayBuffer]);
}
