import {
	type EncodedPacket,
	EncodedPacketSink,
	type InputVideoTrack,
	type VideoSample,
} from "mediabunny";
import type { Picture, PictureReader } from "../media.ts";
import { SharedPicture } from "../sharedPicture.ts";
import { tidyAfter } from "../tidyMemory.ts";
import { createPacketDecoder, type PacketDecoder } from "./packetDecoder.ts";
import { type PacketFacts, packetFacts } from "./packetFacts.ts";
import { isTakenAway, mostTaken, takenPauseMs } from "./takenAway.ts";

/** Going further ahead than this, a later key frame may be the shorter way. */
const longStepSec = 0.5;

/** Phones film pictures up to some milliseconds late; one this close has begun. */
const mostLateSec = 0.005;
/** It is no more than this part of a picture's length … */
const mostLate = 0.25;
/** … but some containers round times to whole milliseconds. */
const roundingSec = 0.0006;

/** Packets that wait in the decoder on the way to a picture. */
const mostQueued = 32;

/** Decoders give a picture out only after a later packet; more follow one by one. */
const pushingPackets = 1;

/** In seconds; more than the times of any two packets on one way are out of order. */
const farApart = 100;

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
	#facts?: PacketFacts;
	/**
	 * Added to the times that the decoder gets. It grows with each jump, so that pictures
	 * still on their way from before are told apart.
	 */
	#shift = 0;
	/** Some encoders say only in the first packet how they wrote all others. */
	#needsFirst = false;
	/** Recording stopped within the last packet: the video is shown up to there. */
	#isCutOff = false;
	/** Whether the decoder still had packets from before the last jump. */
	#hadMore = false;
	/** Called when there is news: a picture, the end or an error. */
	#wake = () => {};
	#last: Promise<unknown> = Promise.resolve();
	#lateSec: number;

	constructor(
		private track: InputVideoTrack,
		private startSec: number,
		fps: number,
		/** Nothing more is read. */
		private closed: () => void,
	) {
		this.#packets = new EncodedPacketSink(track);
		this.#lateSec = Math.max(
			roundingSec,
			Math.min(mostLateSec, mostLate / fps),
		);
	}

	frameAt(sourceSec: number, isOvertaken = () => false): Promise<Picture> {
		const time = sourceSec + this.startSec + this.#lateSec;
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
			.catch(() => {})
			.then(() => {
				this.closed();
				this.closed = () => {};
			});
	}

	async #find(time: number, isOvertaken: () => boolean): Promise<Picture> {
		if (this.#shown && covers(this.#shown, time))
			return this.#give(this.#shown);
		const isNext = await this.#leadsTo(time);
		if (!isNext) await this.#jumpTo(time);
		this.#aheadWanted = isNext ? aheadFor(this.#shown) : 0;
		let [taken, hasFailed] = [0, false];
		for (;;) {
			this.#advance(time);
			if (isTakenAway(this.#error) && taken++ < mostTaken) {
				if (taken > 1) await pause(takenPauseMs);
				await this.#jumpTo(time);
			} else if (this.#error) {
				// Perhaps only a packet from before the jump was damaged, or the first is missing.
				if (!this.#hadMore && hasFailed) {
					const isAtEnd = this.#fed && !(await this.#packetAfter(this.#fed));
					if (this.#isCutOff || !isAtEnd) return this.#fail();
					this.#isCutOff = true;
				}
				hasFailed ||= !this.#hadMore;
				this.#needsFirst ||= hasFailed;
				await this.#jumpTo(time);
			}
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
		this.#facts ??= await packetFacts(this.track);
		const options = { verifyKeyPackets: true };
		const [goal, near] = await Promise.all([
			this.#packets.getPacket(time, { metadataOnly: true }),
			this.#packets.getKeyPacket(time, options),
		]);
		const key = near ?? (await this.#packets.getFirstKeyPacket(options));
		await this.#forget(key);
		this.#goal = goal ?? undefined;
		this.#fedPastGoal = 0;
		const isNew = !this.#decoder;
		this.#decoder ??= createPacketDecoder(
			this.track,
			// Low latency would keep browsers from decoding several pictures at a time.
			{ optimizeForLatency: false },
			(sample) => this.#take(sample),
			(error) => {
				this.#error = error;
				this.#wake();
			},
		);
		const decoder = await this.#decoder;
		decoder.onDequeue = () => this.#feed();
		if (isNew && this.#needsFirst) {
			const first = await this.#packets.getFirstKeyPacket(options);
			if (first && key && first.sequenceNumber < key.sequenceNumber) {
				this.#decode(decoder, first);
				this.#shiftAfter(first);
			}
		}
		if (key) this.#decode(decoder, key);
		this.#fed = key ?? undefined;
		this.#ended = !key;
	}

	/** Tells the pictures up to this packet's apart from all to come. */
	#shiftAfter({ timestamp }: EncodedPacket): void {
		this.#shift += Math.ceil(Math.max(0, timestamp)) + 2 * farApart;
	}

	#decode(decoder: PacketDecoder, packet: EncodedPacket): void {
		const timestamp = packet.timestamp + this.#shift;
		decoder.decode(this.#shift ? packet.clone({ timestamp }) : packet);
		tidyAfter(packet.byteLength);
	}

	#take(sample: VideoSample): void {
		const timestamp = sample.timestamp - this.#shift;
		if (timestamp < -farApart) {
			sample.close();
			return;
		}
		sample.setTimestamp(timestamp);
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
				const next = await this.#packetAfter(this.#fed);
				if (!this.#fed) break;
				if (next) {
					this.#fed = next;
					if (next.sequenceNumber > (this.#goal?.sequenceNumber ?? 0))
						this.#fedPastGoal++;
					const isWanted =
						!this.#goal ||
						next.timestamp >= this.#goal.timestamp ||
						!this.#facts?.isDisposable(next);
					if (isWanted) this.#decode(decoder, next);
				} else {
					await decoder.flush();
					this.#ended = true;
					this.#wake();
				}
			}
		} catch (error) {
			this.#error ??= error;
			this.#wake();
		}
		this.#isFeeding = false;
	}

	async #packetAfter(packet: EncodedPacket): Promise<EncodedPacket | null> {
		const next = await this.#packets.getNextPacket(packet, {
			verifyKeyPackets: true,
		});
		if (!next || !this.#isCutOff) return next;
		const facts = { metadataOnly: true };
		return (await this.#packets.getNextPacket(next, facts)) && next;
	}

	#isHungry(decoder: PacketDecoder): boolean {
		if (this.#ended || this.#error || this.#aheadWanted < 0) return false;
		const waiting = decoder.getDecodeQueueSize();
		if (this.#aheadWanted)
			return this.#ahead.length + waiting < this.#aheadWanted;
		const isPushed = this.#fedPastGoal >= pushingPackets;
		return this.#ahead.length === 0 && waiting < (isPushed ? 1 : mostQueued);
	}

	/**
	 * Drops all pictures and readies the decoder for a key packet: `next`, if it is known.
	 * Most need no flush, after which decoders are slow to get going again.
	 */
	async #forget(next?: EncodedPacket | null): Promise<void> {
		const fed = this.#ended ? undefined : this.#fed;
		this.#fed = undefined;
		await this.#feeding;
		const decoder = await this.#decoder;
		this.#hadMore = false;
		if (fed && !this.#error) {
			this.#hadMore = !!next && !!this.#facts?.startsAnew(next);
			if (this.#hadMore) this.#shiftAfter(fed);
			else
				await decoder?.flush().catch((error) => {
					this.#error ??= error;
				});
		}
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

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

function covers({ timestamp, duration }: VideoSample, time: number): boolean {
	return timestamp <= time && time < timestamp + duration;
}

function aheadFor(picture: VideoSample | undefined): number {
	if (!picture) return mostAhead;
	const fitting = mostAheadPixels / (picture.codedWidth * picture.codedHeight);
	return Math.min(mostAhead, Math.max(leastAhead, Math.floor(fitting)));
}
