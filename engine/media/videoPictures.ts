import {
	EncodedPacketSink,
	type InputVideoTrack,
	type VideoSample,
	VideoSampleSink,
} from "mediabunny";
import type { Picture, PictureReader } from "./media.ts";

/** Going further ahead than this, a later key frame may be the shorter way. */
const longStepSec = 0.5;

/** Containers round times, some to whole milliseconds; a picture this close has begun. */
const roundingSec = 0.001;

/** Reads the pictures of a video track; times count from `startSec` of the track. */
export class VideoPictures implements PictureReader {
	#packets: EncodedPacketSink;
	#samples: VideoSampleSink;
	#decoding?: AsyncGenerator<VideoSample, void, unknown>;
	#shown?: VideoSample;
	/** The picture after the shown one, when it is already known. */
	#next?: VideoSample;
	#last: Promise<unknown> = Promise.resolve();
	#startSec: number;

	constructor(track: InputVideoTrack, startSec: number) {
		this.#packets = new EncodedPacketSink(track);
		this.#samples = new VideoSampleSink(track);
		this.#startSec = startSec;
	}

	frameAt(sourceSec: number): Promise<Picture> {
		const found = this.#last.then(() =>
			this.#find(sourceSec + this.#startSec + roundingSec),
		);
		this.#last = found.catch(() => this.#stop());
		return found;
	}

	close(): void {
		this.#last = this.#last.then(() => this.#stop());
	}

	async #find(time: number): Promise<Picture> {
		if (!(await this.#isAhead(time))) await this.#startAt(time);
		while (this.#shown && !covers(this.#shown, time)) {
			this.#next ??= (await this.#decoding?.next())?.value ?? undefined;
			if (!this.#next || this.#next.timestamp > time) break;
			this.#shown.close();
			this.#shown = this.#next;
			this.#next = undefined;
		}
		if (!this.#shown) throw new Error("The video has no picture to show.");
		return this.#picture(this.#shown);
	}

	/** Whether decoding on is the way to reach `time`. */
	async #isAhead(time: number): Promise<boolean> {
		const shown = this.#shown;
		if (!shown || time < shown.timestamp) return false;
		if (time - shown.timestamp < longStepSec) return true;
		const key = await this.#packets.getKeyPacket(time, { metadataOnly: true });
		return !key || key.timestamp - shown.timestamp < longStepSec;
	}

	async #startAt(time: number): Promise<void> {
		this.#stop();
		const packet = await this.#packets.getPacket(time, { metadataOnly: true });
		this.#decoding = this.#samples.samples(packet?.timestamp ?? time);
		this.#shown = (await this.#decoding.next()).value ?? undefined;
	}

	#picture(sample: VideoSample): Picture {
		const image = sample.toVideoFrame();
		return {
			image,
			rotation: sample.rotation,
			flipped: sample.flip,
			width: sample.displayWidth,
			height: sample.displayHeight,
			timeSec: sample.timestamp - this.#startSec,
			close: () => image.close(),
		};
	}

	#stop(): void {
		void this.#decoding?.return();
		this.#shown?.close();
		this.#next?.close();
		this.#decoding = this.#shown = this.#next = undefined;
	}
}

function covers(sample: VideoSample, time: number): boolean {
	return time < sample.timestamp + sample.duration;
}
