import {
	type EncodedPacket,
	EncodedPacketSink,
	type InputVideoTrack,
	type VideoSample,
} from "mediabunny";
import { disposableTest } from "./disposable.ts";
import type { Picture, PictureReader } from "./media.ts";
import { createPacketDecoder, type PacketDecoder } from "./packetDecoder.ts";
import { SharedPicture } from "./sharedPicture.ts";

/** Going further ahead than this, a later key frame may be the shorter way. */
const longStepSec = 0.5;

/** Some containers round times to whole milliseconds; a picture this close has begun. */
const roundingSec = 0.0006;

/** Packets that wait in the decoder on the way to a picture. */
const mostQueued = 32;

/** Decoders give a picture out only after some later packets; these go in at once. */
const pushingPackets = 4;

/** Pictures decoded ahead while they are asked for one after the other; fewer large ones. */
const mostAhead = 6;
const leastAhead = 2;
const mostAheadPixels = 27e6;

/** Reads the pictures of a video track; times count from `startSec` of the track. */
export class VideoPictures implements PictureReader {
	#packets: EncodedPacketSink;
	#decoder?: Promise<PacketDecoder>;
	/** The last packet that the decoder got; undefined when it needs a key packet. */
	#fed?: EncodedPacket;
	#isFeeding = false;
	#feeding?: Promise<void>;
	/** Whether the track's last picture has been decoded. */
	#ended = false;
	#error?: unknown;
	#shown?: VideoSample;
	/** The shown picture, once it has been given out. */
	#picture?: SharedPicture;
	/** Decoded pictures after the shown one, by time. */
	#ahead: VideoSample[] = [];
	/** How many pictures to decode ahead; below 0, none at all. */
	#aheadWanted = 0;
	/** The packet of the last jump's picture; those before only lead to it. */
	#goal?: EncodedPacket;
	#fedPastGoal = 0;
	#isDisposable?: (packet: EncodedPacket) => boolean;
	/** Called when there is news: a picture, the end or an error. */
	#wake = () => {};
	#last: Promise<unknown> = Promise.resolve();

	constructor(
		private track: InputVideoTrack,
		private startSec: number,
	) {
		this.#packets = new EncodedPacketSink(track);
	}

	frameAt(sourceSec: number, isOvertaken = () => false): Promise<Picture> {
		const time = sourceSec + this.startSec + roundingSec;
		const found = this.#last.then(() => this.#find(time, isOvertaken));
		this.#last = found.catch(() => {});
		return found;
	}

	close(): void {
		this.#last = this.#last
			.then(async () => {
				await this.#forget();
				(await this.#decoder)?.close();
			})
			.catch(() => {});
	}

	async #find(time: number, isOvertaken: () => boolean): Promise<Picture> {
		if (this.#shown && covers(this.#shown, time))
			return this.#give(this.#shown);
		const isNext = await this.#leadsTo(time);
		if (!isNext) await this.#jumpTo(time);
		this.#aheadWanted = isNext ? aheadFor(this.#shown) : 0;
		for (;;) {
			this.#advance(time);
			if (this.#error) return this.#fail();
			const shown = this.#shown;
			if (shown) {
				const isFound =
					covers(shown, time) || this.#ahead.length > 0 || this.#ended;
				if (isFound || isOvertaken()) {
					// After a jump the next is likely to be one too: it must not wait.
					if (isNext) this.#feed();
					else this.#aheadWanted = -1;
					return this.#give(shown);
				}
			} else if (this.#ended) throw new Error("The video has no picture.");
			await new Promise<void>((resolve) => {
				this.#wake = resolve;
				this.#feed();
			});
		}
	}

	/** Makes the last picture that has begun the shown one. */
	#advance(time: number): void {
		for (let next = this.#ahead[0]; next; next = this.#ahead[0]) {
			if (this.#shown && next.timestamp > time) return;
			this.#ahead.shift();
			this.#dropShown();
			this.#shown = next;
		}
	}

	#give(shown: VideoSample): Picture {
		this.#picture ??= this.#pictureOf(shown);
		return this.#picture.hold();
	}

	#dropShown(): void {
		this.#shown?.close();
		this.#picture?.close();
		this.#shown = this.#picture = undefined;
	}

	#pictureOf(sample: VideoSample): SharedPicture {
		return new SharedPicture({
			image: sample.toVideoFrame(),
			rotation: sample.rotation,
			flipped: sample.flip,
			width: sample.displayWidth,
			height: sample.displayHeight,
			timeSec: sample.timestamp - this.startSec,
		});
	}

	/** Whether decoding on is the way to reach `time`. */
	async #leadsTo(time: number): Promise<boolean> {
		if (!this.#shown || !this.#fed) return false;
		const step = time - this.#shown.timestamp;
		if (step < 0 || step < longStepSec) return step >= 0;
		const key = await this.#packets.getKeyPacket(time, { metadataOnly: true });
		return !key || key.sequenceNumber <= this.#fed.sequenceNumber;
	}

	async #jumpTo(time: number): Promise<void> {
		await this.#forget();
		const goal = await this.#packets.getPacket(time, { metadataOnly: true });
		this.#goal = goal ?? undefined;
		this.#fedPastGoal = 0;
		this.#isDisposable ??= await disposableTest(this.track);
		const options = { verifyKeyPackets: true };
		const key =
			(await this.#packets.getKeyPacket(time, options)) ??
			(await this.#packets.getFirstKeyPacket(options));
		this.#decoder ??= createPacketDecoder(
			this.track,
			{ optimizeForLatency: true },
			(sample) => this.#take(sample),
			(error) => {
				this.#error = error;
				this.#wake();
			},
		);
		const decoder = await this.#decoder;
		decoder.onDequeue = () => this.#feed();
		if (key) decoder.decode(key);
		this.#fed = key ?? undefined;
		this.#ended = !key;
	}

	#take(sample: VideoSample): void {
		this.#ahead.push(sample);
		this.#wake();
		this.#feed();
	}

	/** Keeps the decoder busy until enough pictures are ready. */
	#feed(): void {
		if (!this.#isFeeding) this.#feeding = this.#feedPackets();
	}

	async #feedPackets(): Promise<void> {
		this.#isFeeding = true;
		try {
			const decoder = await this.#decoder;
			while (decoder && this.#fed && this.#isHungry(decoder)) {
				const next = await this.#packets.getNextPacket(this.#fed, {
					verifyKeyPackets: true,
				});
				if (!this.#fed) break;
				if (next) {
					this.#fed = next;
					if (next.sequenceNumber > (this.#goal?.sequenceNumber ?? 0))
						this.#fedPastGoal++;
					const isWanted =
						!this.#goal ||
						next.timestamp >= this.#goal.timestamp ||
						!this.#isDisposable?.(next);
					if (isWanted) decoder.decode(next);
				} else {
					await decoder.flush();
					this.#ended = true;
					this.#wake();
				}
			}
		} catch (error) {
			this.#error = error;
			this.#wake();
		}
		this.#isFeeding = false;
	}

	#isHungry(decoder: PacketDecoder): boolean {
		if (this.#ended || this.#error || this.#aheadWanted < 0) return false;
		const waiting = decoder.getDecodeQueueSize();
		if (this.#aheadWanted)
			return this.#ahead.length + waiting < this.#aheadWanted;
		const isPushed = this.#fedPastGoal >= pushingPackets;
		return this.#ahead.length === 0 && waiting < (isPushed ? 1 : mostQueued);
	}

	/** Drops all pictures and readies the decoder for a key packet. */
	async #forget(): Promise<void> {
		const isIdle = !this.#fed || this.#ended;
		this.#fed = undefined;
		await this.#feeding;
		const decoder = await this.#decoder;
		if (!isIdle && !this.#error)
			await decoder?.flush().catch((error) => {
				this.#error ??= error;
			});
		if (this.#error) {
			// A decoder that has failed is of no more use.
			decoder?.close();
			this.#decoder = this.#error = undefined;
		}
		for (const sample of this.#ahead) sample.close();
		this.#ahead = [];
		this.#dropShown();
		this.#ended = false;
	}

	async #fail(): Promise<never> {
		const error = this.#error;
		await this.#forget();
		throw error;
	}
}

function covers({ timestamp, duration }: VideoSample, time: number): boolean {
	return timestamp <= time && time < timestamp + duration;
}

function aheadFor(picture: VideoSample | undefined): number {
	if (!picture) return mostAhead;
	const fitting = mostAheadPixels / (picture.codedWidth * picture.codedHeight);
	return Math.min(mostAhead, Math.max(leastAhead, Math.floor(fitting)));
}
