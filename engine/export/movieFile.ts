import { registerAacEncoder } from "@mediabunny/aac-encoder";
import {
	AudioSample,
	AudioSampleSource,
	canEncodeAudio,
	EncodedPacket,
	EncodedVideoPacketSource,
	Mp4OutputFormat,
	Output,
	StreamTarget,
	type StreamTargetChunk,
} from "mediabunny";
import { soundRate } from "../audio/soundReader.ts";
import { ExportError } from "./exportError.ts";
import type { VideoFormat } from "./exportSettings.ts";
import { type FileAccess, openFileAccess } from "./fileAccess.ts";
import type { EncodedPicture } from "./pictureEncoder.ts";

/** Samples in one AAC packet, and packets that an encoder adds around the sound. */
const packetFrames = 1024;
const extraPackets = 16;

/**
 * The MP4 file being written. Its index stands in front, so that it plays while it is
 * still being sent, and room for it is kept from the start: nothing waits in memory.
 */
export class MovieFile {
	private readonly output: Output;
	private readonly pictures = new EncodedVideoPacketSource("avc");
	private readonly sound?: AudioSampleSource;

	private constructor(
		private readonly access: FileAccess,
		format: VideoFormat,
		audioBitrate: number | undefined,
	) {
		this.output = new Output({
			format: new Mp4OutputFormat({ fastStart: "reserve" }),
			target: new StreamTarget(writableOf(access), { chunked: true }),
		});
		this.output.addVideoTrack(this.pictures, {
			frameRate: format.fps,
			maximumPacketCount: format.frames,
		});
		if (audioBitrate === undefined) return;
		this.sound = new AudioSampleSource({
			codec: "aac",
			bitrate: audioBitrate,
		});
		const samples = (format.frames / format.fps) * soundRate;
		this.output.addAudioTrack(this.sound, {
			maximumPacketCount: Math.ceil(samples / packetFrames) + extraPackets,
		});
	}

	/** `audioBitrate`: undefined for a film without sound. */
	static async open(
		handle: FileSystemFileHandle,
		format: VideoFormat,
		audioBitrate: number | undefined,
	): Promise<MovieFile> {
		if (audioBitrate !== undefined) await provideAacEncoder();
		const access = await openFileAccess(handle);
		const file = new MovieFile(access, format, audioBitrate);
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
	}

	/** Left and right samples from a frame since the start on. */
	async addSound(
		startFrame: number,
		sides: [Float32Array, Float32Array],
	): Promise<void> {
		const count = sides[0].length;
		const data = new Float32Array(2 * count);
		data.set(sides[0]);
		data.set(sides[1], count);
		const sample = new AudioSample({
			data,
			format: "f32-planar",
			numberOfChannels: 2,
			sampleRate: soundRate,
			timestamp: startFrame / soundRate,
		});
		await this.sound?.add(sample);
		sample.close();
	}

	/** Writes what is still missing; the file is whole after this. */
	async finish(): Promise<void> {
		await this.output.finalize();
		this.access.flush();
		this.access.close();
	}

	/** Gives up the file. */
	async abandon(): Promise<void> {
		await this.output.cancel().catch(() => {});
		this.access.close();
	}
}

async function provideAacEncoder(): Promise<void> {
	const options = { numberOfChannels: 2, sampleRate: soundRate };
	if (!(await canEncodeAudio("aac", options))) registerAacEncoder();
}

function writableOf(access: FileAccess): WritableStream<StreamTargetChunk> {
	return new WritableStream({
		write({ data, position }) {
			try {
				if (access.write(data, { at: position }) === data.length) return;
			} catch (cause) {
				throw storageFull(cause);
			}
			throw storageFull();
		},
	});
}

function storageFull(cause?: unknown): ExportError {
	return new ExportError(
		"storageFull",
		"There isn't enough free space to save this video. Free some space and try again.",
		{ cause },
	);
}
