import {
	type EncodedPacket,
	type InputVideoTrack,
	type VideoSample,
	VideoSampleSink,
	type VideoSinkDecoderOptions,
} from "mediabunny";

/**
 * Mediabunny's video decoder, which evens out what browsers do differently. Packets go
 * in by decoding order, pictures come out by time. A flush brings out the rest; after it
 * comes a key packet.
 */
export interface PacketDecoder {
	onDequeue: (() => void) | null;
	getDecodeQueueSize(): number;
	decode(packet: EncodedPacket): void;
	flush(): Promise<void>;
	close(): void;
}

interface DecoderSource {
	_createDecoder(
		onSample: (sample: VideoSample) => void,
		onError: (error: unknown) => void,
	): Promise<PacketDecoder>;
}

/**
 * The library's own readers make a new decoder for every jump, which takes longer than
 * the jump itself, so this takes the decoder that they use inside.
 */
export function createPacketDecoder(
	track: InputVideoTrack,
	options: VideoSinkDecoderOptions,
	onSample: (sample: VideoSample) => void,
	onError: (error: unknown) => void,
): Promise<PacketDecoder> {
	const sink = new VideoSampleSink(track, options) as unknown as DecoderSource;
	return sink._createDecoder(onSample, onError);
}
