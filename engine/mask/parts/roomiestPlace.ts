import type { Size } from "../../render/placement.ts";

/** With less room than that to each side, nobody can tell what is meant. */
const leastRoom = 3.5;
/** More doesn't make it clearer. */
const mostRoom = 30;
const curiosityWeight = 1;

/** The open place that is worth asking about: far from what is closed, amid much doubt. */
export function roomiestPlace(
	isOpen: Float32Array,
	doubt: Float32Array,
	size: Size,
): number | undefined {
	let best: number | undefined;
	let most = 0;
	for (const [at, room] of roomAround(isOpen, size).entries()) {
		if (room < leastRoom) continue;
		const worth =
			Math.min(room, mostRoom) * (curiosityWeight + (doubt[at] as number));
		if (worth > most) [best, most] = [at, worth];
	}
	return best;
}

/** How far it is from each open place to the next closed one, about. */
function roomAround(
	isOpen: Float32Array,
	{ width, height }: Size,
): Float32Array {
	const room = isOpen.map((open) => open * (width + height));
	const nearer = (at: number, step: number, length: number) => {
		const beyond = room[at + step];
		if (beyond !== undefined)
			room[at] = Math.min(room[at] as number, beyond + length);
	};
	const look = (at: number, back: 1 | -1) => {
		if (!room[at]) return;
		const x = at % width;
		nearer(at, back * width, 1);
		if (x > 0) nearer(at, back * width - 1, Math.SQRT2);
		if (x < width - 1) nearer(at, back * width + 1, Math.SQRT2);
		if (back < 0 ? x > 0 : x < width - 1) nearer(at, back, 1);
	};
	for (let at = 0; at < room.length; at++) look(at, -1);
	for (let at = room.length - 1; at >= 0; at--) look(at, 1);
	return room;
}
