import {
	type EncodedPacket,
	EncodedPacketSink,
	type InputAudioTrack,
} from "mediabunny";

export type Hear = (
	samples: Float32Array,
	timeSec: number,
	sampleRate: number,
) => void;

/** Packets on their way through the decoder: enough that it never waits. */
const mostWaiting = 200;
const mostTogether = 32;
/** Decoders need a little of what comes before. */
const leadSec = 0.1;

/**
 * Decodes a part of a sound as fast as it can, each side by itself, for whoever only
 * looks at it. False when the browser's decoder does not know such sounds.
 */
export async function hearSound(
	track: InputAudioTrack,
	fromSec: number,
	toSec: number,
	hear: Hear,
): Promise<boolean> {
	const config = await track.getDecoderConfig();
	if (!config || config.codec.startsWith("pcm")) return false;
	const { supported } = await AudioDecoder.isConfigSupported(config);
	if (!supported) return false;
	let side = new Float32Array();
	let failure: unknown;
	const decoder = new AudioDecoder({
		output: (data) => {
			const { numberOfFrames, numberOfChannels, timestamp, sampleRate } = data;
			if (side.length !== numberOfFrames)
				side = new Float32Array(numberOfFrames);
			for (let plane = 0; plane < Math.min(2, numberOfChannels); plane++) {
				data.copyTo(side, { planeIndex: plane, format: "f32-planar" });
				hear(side, timestamp / 1e6, sampleRate);
			}
			data.close();
		},
		error: (error) => {
			failure = error;
		},
	});
	try {
		decoder.configure(config);
		const sink = new EncodedPacketSink(track);
		const first =
			(await sink.getPacket(Math.max(0, fromSec - leadSec))) ??
			(await sink.getFirstPacket());
		if (!first) return true;
		const together = (await takesSeveral(config, sink, first))
			? mostTogether
			: 1;
		let packets: EncodedPacket[] = [];
		for await (const packet of sink.packets(first)) {
			if (packet.timestamp >= toSec) break;
			if (failure) throw failure;
			packets.push(packet);
			if (packets.length < together) continue;
			decoder.decode(joined(packets));
			packets = [];
			if (decoder.decodeQueueSize * together > mostWaiting)
				await new Promise((resolve) => {
					decoder.ondequeue = resolve;
				});
		}
		if (packets.length) decoder.decode(joined(packets));
		await decoder.flush();
		if (failure) throw failure;
		return true;
	} finally {
		if (decoder.state !== "closed") decoder.close();
	}
}

function joined(packets: readonly EncodedPacket[]): EncodedAudioChunk {
	const data = new Uint8Array(
		packets.reduce((size, packet) => size + packet.data.length, 0),
	);
	let at = 0;
	for (const packet of packets) {
		data.set(packet.data, at);
		at += packet.data.length;
	}
	const timestamp = (packets[0]?.timestamp ?? 0) * 1e6;
	return new EncodedAudioChunk({ type: "key", timestamp, data });
}

const known = new Map<string, Promise<boolean>>();

/**
 * Most of the time goes into handing single packets to the decoder's thread. Some
 * decoders take several at once; two are enough to find out.
 */
function takesSeveral(
	config: AudioDecoderConfig,
	sink: EncodedPacketSink,
	first: EncodedPacket,
): Promise<boolean> {
	const isTried = /^(mp4a|mp3)/.test(config.codec);
	if (!isTried) return Promise.resolve(false);
	let answer = known.get(config.codec);
	if (!answer) {
		answer = tryTwo(config, sink, first).catch(() => false);
		known.set(config.codec, answer);
	}
	return answer;
}

async function tryTwo(
	config: AudioDecoderConfig,
	sink: EncodedPacketSink,
	first: EncodedPacket,
): Promise<boolean> {
	const second = await sink.getNextPacket(first);
	if (!second) return false;
	const framesOf = async (...chunks: EncodedAudioChunk[]) => {
		let frames = 0;
		const decoder = new AudioDecoder({
			output: (data) => {
				frames += data.numberOfFrames;
				data.close();
			},
			error: () => {},
		});
		decoder.configure(config);
		for (const chunk of chunks) decoder.decode(chunk);
		await decoder.flush();
		decoder.close();
		return frames;
	};
	const apart = await framesOf(joined([first]), joined([second]));
	return apart > 0 && apart === (await framesOf(joined([first, second])));
}
