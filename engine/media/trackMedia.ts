/*
 * Reads pictures, sound and key frame times from a file's tracks on one common clock: `startSec`
 * is added to a time on its way in and taken off on its way out. A missing track gives nothing,
 * not an error.
 */
import {
	type AudioSample,
	AudioSampleSink,
	EncodedPacketSink,
	type InputAudioTrack,
	type InputVideoTrack,
} from "mediabunny";
import type { MediaInfo } from "../protocol/mediaInfo.ts";
import type { Media, PictureReader } from "./media.ts";
import { VideoPictures } from "./videoPictures.ts";

/** A file with video, sound or both; its times count from `startSec` of its tracks. */
export class TrackMedia implements Media {
	constructor(
		readonly info: MediaInfo,
		private video: InputVideoTrack | null,
		private audio: InputAudioTrack | null,
		private startSec: number,
		readonly close: () => void,
	) {}

	pictures(): PictureReader | undefined {
		return this.video
			? new VideoPictures(this.video, this.startSec)
			: undefined;
	}

	async *sound(fromSec: number): AsyncGenerator<AudioSample, void, unknown> {
		if (!this.audio) return;
		const sink = new AudioSampleSink(this.audio);
		for await (const sample of sink.samples(fromSec + this.startSec)) {
			// With `startSec` 2, `sound(3)` reads from 5 in the track, and a sample found there
			// leaves as 3.
			sample.setTimestamp(sample.timestamp - this.startSec);
			yield sample;
		}
	}

	async nextKeyTime(sourceSec: number): Promise<number | undefined> {
		if (!this.video) return undefined;
		const time = sourceSec + this.startSec;
		const packets = new EncodedPacketSink(this.video);
		const facts = { metadataOnly: true };
		let key = await packets.getKeyPacket(time, facts);
		// The key packet found is the last one up to `time`. With keys at 0 and 4, asking for 3
		// finds 0, so the one after it, 4, is taken.
		if (key && key.timestamp < time)
			key = await packets.getNextKeyPacket(key, facts);
		return key ? key.timestamp - this.startSec : undefined;
	}
}
