import {
	type AudioSample,
	AudioSampleSink,
	EncodedPacketSink,
	type InputAudioTrack,
	type InputVideoTrack,
} from "mediabunny";
import type { MediaInfo } from "../../protocol/mediaInfo.ts";
import { CombedPictures } from "../combs/combedPictures.ts";
import type { Media, PictureReader } from "../media.ts";
import { type Hear, hearSound } from "./hearSound.ts";
import { pictureTimes } from "./pictureTimes.ts";
import { VideoPictures } from "./videoPictures.ts";

/** A file with video, sound or both; its times count from `startSec` of its tracks. */
export class TrackMedia implements Media {
	constructor(
		readonly info: MediaInfo,
		private video: InputVideoTrack | null,
		private audio: InputAudioTrack | null,
		private startSec: number,
		private hasCombs: boolean,
		private file: { beginReading(): () => void; close(): void },
	) {}

	close(): void {
		this.file.close();
	}

	pictures(): PictureReader | undefined {
		if (!this.video) return undefined;
		const endReading = this.file.beginReading();
		const pictures = new VideoPictures(
			this.video,
			this.startSec,
			this.info.fps,
			endReading,
		);
		return this.hasCombs ? new CombedPictures(pictures) : pictures;
	}

	async *sound(fromSec: number): AsyncGenerator<AudioSample, void, unknown> {
		if (!this.audio) return;
		const endReading = this.file.beginReading();
		try {
			const sink = new AudioSampleSink(this.audio);
			for await (const sample of sink.samples(fromSec + this.startSec)) {
				sample.setTimestamp(sample.timestamp - this.startSec);
				yield sample;
			}
		} finally {
			endReading();
		}
	}

	/** Only to look at its sound: much faster than `sound`, and each side by itself. */
	async hear(fromSec: number, toSec: number, hear: Hear): Promise<void> {
		const { audio, startSec } = this;
		if (!audio) return;
		const endReading = this.file.beginReading();
		const isHeard = await hearSound(
			audio,
			fromSec + startSec,
			toSec + startSec,
			(samples, timeSec, rate) => hear(samples, timeSec - startSec, rate),
		).finally(endReading);
		if (isHeard) return;
		for await (const sample of this.sound(fromSec)) {
			const { timestamp, numberOfFrames, numberOfChannels, sampleRate } =
				sample;
			const side = new Float32Array(numberOfFrames);
			for (let plane = 0; plane < Math.min(2, numberOfChannels); plane++) {
				sample.copyTo(side, { planeIndex: plane, format: "f32-planar" });
				hear(side, timestamp, sampleRate);
			}
			sample.close();
			if (timestamp >= toSec) return;
		}
	}

	async nextKeyTime(sourceSec: number): Promise<number | undefined> {
		if (!this.video) return undefined;
		const time = sourceSec + this.startSec;
		const packets = new EncodedPacketSink(this.video);
		const facts = { metadataOnly: true };
		let key = await packets.getKeyPacket(time, facts);
		if (key && key.timestamp < time)
			key = await packets.getNextKeyPacket(key, facts);
		return key ? key.timestamp - this.startSec : undefined;
	}
	async pictureTimes(fromSec: number, toSec: number): Promise<Float64Array> {
		const { video, startSec } = this;
		if (!video) return new Float64Array();
		const endReading = this.file.beginReading();
		const times = await pictureTimes(
			video,
			fromSec + startSec,
			toSec + startSec,
		).finally(endReading);
		return times.map((time) => time - startSec);
	}
}
