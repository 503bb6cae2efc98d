import { EncodedPacketSink, type InputVideoTrack } from "mediabunny";

/** A picture is decoded at most this long before others that are shown earlier. */
const mostDisorderSec = 1;
/** What the next picture covers sooner than this is never seen. */
const leastSeenSec = 0.001;

/** When the pictures begin, in order, that a track shows from one of its times up to another. */
export async function pictureTimes(
	track: InputVideoTrack,
	fromSec: number,
	toSec: number,
): Promise<Float64Array> {
	const packets = new EncodedPacketSink(track);
	const facts = { metadataOnly: true };
	const times: number[] = [];
	let packet =
		(await packets.getKeyPacket(fromSec, facts)) ??
		(await packets.getFirstPacket(facts));
	// They come in the order in which they are decoded.
	while (packet && packet.timestamp <= toSec + mostDisorderSec) {
		times.push(packet.timestamp);
		packet = await packets.getNextPacket(packet, facts);
	}
	const inOrder = Float64Array.from(times).sort();
	return inOrder.filter((time, index) => {
		const next = inOrder[index + 1] ?? Number.POSITIVE_INFINITY;
		return next - time >= leastSeenSec;
	});
}

/** How long most pictures last. */
export function usualStep(times: Float64Array): number {
	const steps = times.subarray(1).map((time, index) => {
		return time - (times[index] as number);
	});
	return steps.sort()[steps.length >> 1] ?? 0;
}
