import type { EncodedPacket, InputVideoTrack } from "mediabunny";

/**
 * Tells for a track's packets whether no other picture is built on theirs, so that
 * decoding may leave them out. Answered for H.264 as MP4 and Matroska files hold it;
 * for everything else the answer is no.
 */
export async function disposableTest(
	track: InputVideoTrack,
): Promise<(packet: EncodedPacket) => boolean> {
	const codec = await track.getCodec();
	const description = (await track.getDecoderConfig())?.description;
	if (codec !== "avc" || !description) return () => false;
	const bytes = ArrayBuffer.isView(description)
		? new Uint8Array(description.buffer, description.byteOffset)
		: new Uint8Array(description);
	const hasLongLengths = ((bytes[4] ?? 0) & 3) === 3;
	return hasLongLengths ? isDisposable : () => false;
}

/** Every slice says in its first byte whether others refer to its picture. */
function isDisposable({ data, type }: EncodedPacket): boolean {
	if (type === "key") return false;
	const view = new DataView(data.buffer, data.byteOffset, data.byteLength);
	let slices = 0;
	for (let at = 0; at + 4 < data.length; at += 4 + view.getUint32(at)) {
		const header = data[at + 4] as number;
		const isSlice = (header & 31) >= 1 && (header & 31) <= 5;
		if (isSlice && header & 0x60) return false;
		if (isSlice) slices++;
	}
	return slices > 0;
}
