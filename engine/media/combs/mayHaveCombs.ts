import { EncodedPacketSink, type InputVideoTrack } from "mediabunny";

/** Those that say how their colours are stored. */
const detailedProfiles = [
	100, 110, 122, 244, 44, 83, 86, 118, 128, 138, 139, 134, 135,
];

/**
 * Whether a film's pictures may hold two moments each, in every other line: so television
 * and its cameras make them. Only H.264 films do that and play in browsers.
 */
export async function mayHaveCombs(track: InputVideoTrack): Promise<boolean> {
	if ((await track.getCodec()) !== "avc") return false;
	const config = await track.getDecoderConfig();
	const description = config?.description;
	if (!description) {
		const first = await new EncodedPacketSink(track).getFirstPacket();
		return first !== null && hasFields(first.data);
	}
	return hasFields(
		ArrayBuffer.isView(description)
			? new Uint8Array(
					description.buffer,
					description.byteOffset,
					description.byteLength,
				)
			: new Uint8Array(description),
	);
}

/** Reads the first description of a sequence among the bytes. */
function hasFields(bytes: Uint8Array): boolean {
	// Behind a start code or its length, which are told apart from the head of an MP4's own.
	const start = bytes[0] === 1 ? 8 : startOfSequence(bytes);
	if (start < 0 || ((bytes[start] ?? 0) & 31) !== 7) return false;
	const bits = new Bits(bytes.subarray(start + 1, start + 200));
	const profile = bits.read(8);
	bits.read(16);
	bits.number();
	if (detailedProfiles.includes(profile)) {
		if (bits.number() === 3) bits.read(1);
		bits.number();
		bits.number();
		bits.read(1);
		// Lists of scales, which no camera of this kind brings along.
		if (bits.read(1)) return false;
	}
	bits.number();
	const order = bits.number();
	if (order === 0) bits.number();
	if (order === 1) {
		bits.read(1);
		bits.number();
		bits.number();
		for (let count = bits.number(); count > 0; count--) bits.number();
	}
	bits.number();
	bits.read(1);
	bits.number();
	bits.number();
	return bits.read(1) === 0;
}

function startOfSequence(bytes: Uint8Array): number {
	for (let at = 0; at + 3 < bytes.length; at++) {
		const isStart = !bytes[at] && !bytes[at + 1] && bytes[at + 2] === 1;
		if (isStart && ((bytes[at + 3] ?? 0) & 31) === 7) return at + 3;
	}
	return -1;
}

class Bits {
	#at = 0;
	readonly #bytes: number[] = [];

	constructor(bytes: Uint8Array) {
		let zeros = 0;
		for (const byte of bytes) {
			// Put between others so that they don't look like a start.
			const isFiller = zeros >= 2 && byte === 3;
			zeros = byte ? 0 : zeros + 1;
			if (!isFiller) this.#bytes.push(byte);
		}
	}

	read(count: number): number {
		let value = 0;
		for (let i = 0; i < count; i++, this.#at++) {
			const byte = this.#bytes[this.#at >> 3] ?? 0xff;
			value = 2 * value + ((byte >> (7 - (this.#at & 7))) & 1);
		}
		return value;
	}

	/** Numbers that are mostly small begin with as many zeros as they have further bits. */
	number(): number {
		let zeros = 0;
		while (zeros < 32 && this.read(1) === 0) zeros++;
		return 2 ** zeros - 1 + this.read(zeros);
	}
}
