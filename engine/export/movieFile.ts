import {
	EncodedAudioPacketSource,
	EncodedPacket,
	EncodedVideoPacketSource,
	Mp4OutputFormat,
	Output,
	StreamTarget,
} from "mediabunny";
import { soundRate } from "../audio/soundReader.ts";
import { openWritable } from "../files/openWritable.ts";
import { tidyAfter } from "../media/tidyMemory.ts";
import type { VideoFormat } from "./encodingSettings.ts";
import type { EncodedPicture } from "./frameEncoder.ts";
import { type EncodedSound, packetFrames } from "./soundExport.ts";

/** Written at once; several of them may wait in memory. */
const pieceBytes = 2 ** 20;

/** Packets that the encoder adds around the sound. */
const extraPackets = 16;

/**
 * The MP4 file being written. Its index stands in front, so that it plays while it is
 * still being sent, and room for it is kept from the start: nothing waits in memory.
 */
export class MovieFile {
	private readonly output: Output;
	private readonly pictures = new EncodedVideoPacketSource("avc");
	private readonly sound = new EncodedAudioPacketSource("aac");

	private constructor(
		writable: WritableStream,
		{ frames, fps }: VideoFormat,
		withSound: boolean,
	) {
		this.output = new Output({
			format: new Mp4OutputFormat({ fastStart: "reserve" }),
			target: new StreamTarget(writable, {
				chunked: true,
				chunkSize: pieceBytes,
			}),
		});
		this.output.addVideoTrack(this.pictures, {
			frameRate: fps,
			maximumPacketCount: frames,
		});
		const packets = Math.ceil(((frames / fps) * soundRate) / packetFrames);
		if (withSound)
			this.output.addAudioTrack(this.sound, {
				maximumPacketCount: packets + extraPackets,
			});
	}

	static async open(
		place: string,
		format: VideoFormat,
		withSound: boolean,
	): Promise<MovieFile> {
		const writable = await openWritable(place);
		const file = new MovieFile(writable, format, withSound);
		await file.output.start();
		return file;
	}

	/** Pictures come in the order in which they are decoded. */
	async addPicture(picture: EncodedPicture): Promise<void> {
		const { data, isKey, timeSec, durationSec, decoderConfig } = picture;
		await this.pictures.add(
			new EncodedPacket(data, isKey ? "key" : "delta", timeSec, durationSec),
			decoderConfig && { decoderConfig },
		);
		tidyAfter(data.length);
	}

	async addSound({ packet, decoderConfig }: EncodedSound): Promise<void> {
		await this.sound.add(packet, decoderConfig && { decoderConfig });
	}

	/** Writes what is still missing; the file is whole after this. */
	finish(): Promise<void> {
		return this.output.finalize();
	}

	/** Gives up the file. */
	abandon(): Promise<void> {
		return this.output.cancel().catch(() => {});
	}
}
