import type { EncodedPacket } from "mediabunny";

/**
 * Puts packets that last equally long one after the other: some encoders give all of them that
 * come out of one piece of sound the same time, and its whole length. Players then stumble.
 */
export function inARow(
	packetSec: number,
): (packet: EncodedPacket) => EncodedPacket {
	let lastSec = Number.NEGATIVE_INFINITY;
	return (packet) => {
		const isBehind = packet.timestamp < lastSec + packetSec / 2;
		lastSec = isBehind ? lastSec + packetSec : packet.timestamp;
		const isLong = packet.duration > 1.5 * packetSec;
		return isBehind || isLong
			? packet.clone({ timestamp: lastSec, duration: packetSec })
			: packet;
	};
}
