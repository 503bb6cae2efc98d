import type { EncodedPacket, InputVideoTrack } from "mediabunny";

/** What can be told of a track's packets without decoding them. */
export interface PacketFacts {
	/** No other picture is built on this one, so that decoding may leave it out. */
	isDisposable(packet: EncodedPacket): boolean;
	/** A decoder may get it after any other packet, and still gives out all pictures. */
	startsAnew(packet: EncodedPacket): boolean;
}

const nothingKnown: PacketFacts = {
	isDisposable: () => false,
	startsAnew: () => false,
};

/**
 * Answers for H.264 as MP4 and Matroska files hold it; for everything else the answers
 * are no.
 */
export async function packetFacts(
	track: InputVideoTrack,
): Promise<PacketFacts> {
	const codec = await track.getCodec();
	const description = (await track.getDecoderConfig())?.description;
	if (codec !== "avc" || !description) return nothingKnown;
	const bytes = ArrayBuffer.isView(description)
		? new Uint8Array(description.buffer, description.byteOffset)
		: new Uint8Array(description);
	const hasLongLengths = ((bytes[4] ?? 0) & 3) === 3;
	if (!hasLongLengths) return nothingKnown;
	return {
		// Every slice says in its first byte whether others refer to its picture.
		isDisposable: (packet) =>
			packet.type !== "key" &&
			everySlice(packet, (header) => (header & 0x60) === 0),
		startsAnew: (packet) => everySlice(packet, (header) => (header & 31) === 5),
	};
}

/** Asks for the first byte of each slice; a packet without slices passes no test. */
function everySlice(
	{ data }: EncodedPacket,
	test: (header: number) => boolean,
): boolean {
	const view = new DataView(data.buffer, data.byteOffset, data.byteLength);
	let slices = 0;
	for (let at = 0; at + 4 < data.length; at += 4 + view.getUint32(at)) {
		const header = data[at + 4] as number;
		const isSlice = (header & 31) >= 1 && (header & 31) <= 5;
		if (isSlice && !test(header)) return false;
		if (isSlice) slices++;
	}
	return slices > 0;
}
