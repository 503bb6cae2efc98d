/*
 * Writes small MP4 films in memory, from nothing but times and sizes of pictures, and measures
 * them with busiestPace. The films differ in where they move, yet all move at 30 pictures of 1000
 * bytes a second, so the same 240,000 bits a second are expected of each.
 */
import {
	BufferSource,
	BufferTarget,
	EncodedPacket,
	EncodedVideoPacketSource,
	Input,
	MP4,
	Mp4OutputFormat,
	Output,
} from "mediabunny";
import { expect, test } from "vitest";
import { busiestPace } from "./filmPace.ts";

/** A film of pictures that nobody decodes: only their times and sizes count. */
async function trackOf(pictures: readonly { time: number; bytes: number }[]) {
	const output = new Output({
		format: new Mp4OutputFormat(),
		target: new BufferTarget(),
	});
	const source = new EncodedVideoPacketSource("vp8");
	output.addVideoTrack(source);
	await output.start();
	const decoderConfig = { codec: "vp8", codedWidth: 64, codedHeight: 36 };
	for (const [i, { time, bytes }] of pictures.entries()) {
		// The last picture has no next one to end it, so it gets a thirtieth of a second.
		const lasts = (pictures[i + 1]?.time ?? time + 1 / 30) - time;
		const data = new Uint8Array(bytes);
		await source.add(
			new EncodedPacket(data, i ? "delta" : "key", time, lasts),
			{ decoderConfig },
		);
	}
	await output.finalize();
	const file = output.target.buffer as ArrayBuffer;
	const input = new Input({ source: new BufferSource(file), formats: [MP4] });
	const track = await input.getPrimaryVideoTrack();
	if (!track) throw new Error("There is no film.");
	return track;
}

const stretch = (fromSec: number, toSec: number, rate: number, bytes: number) =>
	Array.from({ length: Math.round((toSec - fromSec) * rate) }, (_, i) => ({
		...{ time: fromSec + i / rate, bytes },
	}));

const still = (fromSec: number, toSec: number) =>
	stretch(fromSec, toSec, 1, 500);

test.each([
	["begins still", [...still(0, 400), ...stretch(400, 408, 30, 1000)]],
	[
		"moves for a moment now and then, for long",
		Array.from({ length: 20 }, (_, minute) => [
			...still(60 * minute, 60 * minute + 52),
			...stretch(60 * minute + 52, 60 * minute + 60, 30, 1000),
		]).flat(),
	],
	[
		"begins with small pictures",
		[...stretch(0, 20, 30, 10), ...stretch(20, 25, 30, 1000)],
	],
	["is short", stretch(0, 0.4, 30, 1000)],
	[
		"has two pictures at once by mistake",
		stretch(0, 9, 30, 1000).map((picture, i) =>
			i % 100 === 50 ? { ...picture, time: picture.time - 0.032 } : picture,
		),
	],
])("a film that %s is measured where it moves", async (_, pictures) => {
	const track = await trackOf(pictures);
	const end = await track.computeDuration();
	// Over 20 minutes, 64 places lie 18.75 seconds apart, so the 8 moving seconds of a minute can
	// fall between two. A look that begins in a still part closes the gap, as it reads on for up
	// to 32 pictures.
	const { rate, bitrate } = await busiestPace(track, [0, end], 64);
	// A picture moved by 0.032 s shortens the 16 steps that end on it to about 0.501 s, which
	// gives 31.9 instead of 30.
	expect(Math.abs(rate - 30)).toBeLessThan(2.5);
	expect(Math.abs(bitrate - 240_000)).toBeLessThan(20_000);
});
