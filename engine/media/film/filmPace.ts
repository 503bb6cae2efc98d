import { EncodedPacketSink, type InputVideoTrack } from "mediabunny";
import { busiestRate } from "./busiestRate.ts";

interface Pace {
	/** Pictures a second; 0 for a single one. */
	rate: number;
	/** Bits a second. */
	bitrate: number;
}

/** In each place at least so many pictures are looked at, and those of a second. */
const leastPictures = 32;

/**
 * What a film needs where it moves most. It is looked at in some places, all over it: many
 * films begin still, and those of an hour are too long to be read for this.
 */
export async function busiestPace(
	track: InputVideoTrack,
	[fromSec, toSec]: readonly [fromSec: number, toSec: number],
	places: number,
): Promise<Pace> {
	const packets = new EncodedPacketSink(track);
	const facts = { metadataOnly: true };
	const busiest: Pace = { rate: 0, bitrate: 0 };
	let seenTo = fromSec;
	for (let place = 0; place < places && seenTo < toSec; place++) {
		// Where little moves, one look reaches beyond the next place.
		const from = Math.max(
			seenTo,
			fromSec + ((toSec - fromSec) * place) / places,
		);
		let packet = await packets.getPacket(from, facts);
		if (place === 0) packet ??= await packets.getFirstPacket(facts);
		const times: number[] = [];
		const sizes: number[] = [];
		const isEnough = () =>
			times.length >= leastPictures && seenTo - (times[0] as number) >= 1;
		while (packet && packet.timestamp < toSec && !isEnough()) {
			times.push(packet.timestamp);
			sizes.push(packet.byteLength);
			seenTo = Math.max(seenTo, packet.timestamp + packet.duration);
			packet = await packets.getNextPacket(packet, facts);
		}
		// A few that are left at the end can lie closer by chance.
		if (!busiest.rate || times.length >= leastPictures)
			busiest.rate = Math.max(busiest.rate, busiestRate(times));
		busiest.bitrate = Math.max(
			busiest.bitrate,
			busiestSecond([...times, seenTo], sizes),
		);
	}
	return busiest;
}

/** Bits a second in the fullest one. */
function busiestSecond(
	times: readonly number[],
	sizes: readonly number[],
): number {
	let [most, bytes, from] = [0, 0, 0];
	const since = (at: number, end: number) =>
		(times[end] as number) - (times[at] as number);
	const least = Math.min(1, since(0, sizes.length));
	for (const [at, size] of sizes.entries()) {
		bytes += size;
		while (from < at && since(from + 1, at + 1) >= 1)
			bytes -= sizes[from++] as number;
		most = Math.max(most, (8 * bytes) / Math.max(least, since(from, at + 1)));
	}
	return most;
}
