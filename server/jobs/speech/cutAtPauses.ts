import { createReadStream } from "node:fs";
import { bytesPerSecond, type Sound } from "../openSound.ts";

/** A part of a sound that can be listened to by itself. */
export interface Piece {
	fromSec: number;
	toSec: number;
}

const levelsPerSecond = 50;
const levelBytes = bytesPerSecond / levelsPerSecond;
/** A cut lies in the middle of what is quietest for so long. */
const pauseLevels = 15;
/** Nobody can be heard below it. */
const silentLevel = 60;

/** Cuts a long sound where it is quietest, and leaves out pieces without any sound. */
export async function cutAtPauses(
	{ path }: Sound,
	longestSec: number,
): Promise<Piece[]> {
	const levels = await levelsOf(path);
	const longest = Math.floor(longestSec * levelsPerSecond);
	const pieces: Piece[] = [];
	for (let from = 0; from < levels.length; ) {
		const to =
			levels.length - from <= longest
				? levels.length
				: quietest(levels, from + Math.floor(longest / 2), from + longest);
		if (levels.slice(from, to).some((level) => level > silentLevel))
			pieces.push({
				fromSec: from / levelsPerSecond,
				toSec: to / levelsPerSecond,
			});
		from = to;
	}
	return pieces;
}

/** How loud it is, moment by moment. */
async function levelsOf(path: string): Promise<number[]> {
	const levels: number[] = [];
	const stream = createReadStream(path, { highWaterMark: levelBytes * 500 });
	for await (const chunk of stream as AsyncIterable<Buffer>)
		for (let at = 0; at < chunk.length; at += levelBytes) {
			const end = Math.min(at + levelBytes, chunk.length - 1);
			let sum = 0;
			for (let i = at; i < end; i += 2) sum += chunk.readInt16LE(i) ** 2;
			levels.push(Math.sqrt((2 * sum) / levelBytes));
		}
	return levels;
}

function quietest(levels: readonly number[], from: number, to: number): number {
	let sum = 0;
	let best = { sum: Number.POSITIVE_INFINITY, at: to };
	for (let at = from; at < to; at++) {
		sum += levels[at] as number;
		if (at - from < pauseLevels) continue;
		sum -= levels[at - pauseLevels] as number;
		// Rounding must not decide between pauses that are alike.
		if (sum < best.sum - 1)
			best = { sum, at: at - Math.floor(pauseLevels / 2) };
	}
	return best.at;
}
