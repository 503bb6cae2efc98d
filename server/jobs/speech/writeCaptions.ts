/*
 * Turns the sound of a captions job into a JSON file of caption segments. The sound is cut at
 * pauses, and the pieces are saved as WAV files in the job's folder before a recogniser, passed in
 * as a Hearing, tells what words it found in them. Word times count from the start of a piece, so
 * they are moved onto the whole sound before captionLines groups them.
 */
import { open, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { bytesPerSecond, type Sound, soundRate } from "../openSound.ts";
import type { OpenJob } from "../work.ts";
import { captionLines } from "./captionLines.ts";
import { cutAtPauses, type Piece } from "./cutAtPauses.ts";
import type { Word } from "./word.ts";

/** Nobody speaks in what was sent. */
export class NothingSaidError extends Error {}

type OnHeard = (piece: number, words: readonly Word[]) => void;

export interface Hearing {
	/** Recognisers take no more at once. */
	longestSec: number;
	/** Gets WAV files, and tells of each what is said in it. */
	hear(pieces: readonly string[], onHeard: OnHeard): Promise<void>;
}

/** Listens to a few pieces side by side, each by itself. */
export const eachAlone =
	(atOnce: number, hear: (piece: string) => Promise<Word[]>): Hearing["hear"] =>
	async (pieces, onHeard) => {
		// The listeners share this queue. Nothing is awaited between looking and taking, so no
		// piece is heard twice; with 2 listeners and 3 pieces, whoever ends first takes the third.
		const left = [...pieces.entries()];
		const listen = async () => {
			for (let next = left.shift(); next; next = left.shift())
				onHeard(next[0], await hear(next[1]));
		};
		await Promise.all(Array.from({ length: atOnce }, listen));
	};

/** Listens to a sound piece by piece, and writes its words down as captions. */
export async function writeCaptions(
	job: OpenJob<"/video/captions">,
	{ longestSec, hear }: Hearing,
): Promise<void> {
	const { sound } = job.files;
	const pieces = await cutAtPauses(sound, longestSec);
	const files: string[] = [];
	for (const piece of pieces)
		files.push(await writePiece(job.folder, sound, piece));
	const heard: Word[][] = [];
	let doneSec = 0;
	await hear(files, (index, words) => {
		const { fromSec, toSec } = pieces[index] as Piece;
		// Pieces may be reported out of order; the index puts them back, so that flat() gives the
		// words in the order of the sound. A word 1.5 seconds into a piece from 28 starts at 29.5.
		heard[index] = words.map(({ text, startSec, endSec }) => ({
			text,
			startSec: fromSec + startSec,
			endSec: fromSec + endSec,
		}));
		doneSec += toSec - fromSec;
		job.onProgress(Math.min(1, doneSec / sound.seconds));
	});
	const segments = captionLines(heard.flat());
	if (!segments.length) throw new NothingSaidError();
	await writeFile(join(job.folder, job.output), JSON.stringify({ segments }));
}

async function writePiece(
	folder: string,
	{ path }: Sound,
	{ fromSec, toSec }: Piece,
): Promise<string> {
	// Samples have 2 bytes: rounding before doubling keeps the offset even, so that reading starts
	// at a whole sample.
	const begin = Math.round(fromSec * soundRate) * 2;
	const samples = Buffer.alloc(Math.round((toSec - fromSec) * bytesPerSecond));
	const file = await open(path);
	// Fewer bytes than asked may come at the end of the file, so head and samples go by bytesRead.
	const { bytesRead } = await file
		.read(samples, 0, samples.length, begin)
		.finally(() => file.close());
	const to = join(folder, `${begin}.wav`);
	await writeFile(to, [wavHead(bytesRead), samples.subarray(0, bytesRead)]);
	return to;
}

function wavHead(length: number): Buffer {
	const head = Buffer.alloc(44);
	head.write("RIFF", 0);
	// The size leaves out the first 8 of the 44 bytes, hence 36 and the samples.
	head.writeUInt32LE(36 + length, 4);
	head.write("WAVEfmt ", 8);
	head.writeUInt32LE(16, 16);
	// Plain samples of one channel.
	head.writeUInt16LE(1, 20);
	head.writeUInt16LE(1, 22);
	head.writeUInt32LE(soundRate, 24);
	head.writeUInt32LE(bytesPerSecond, 28);
	head.writeUInt16LE(2, 32);
	head.writeUInt16LE(16, 34);
	head.write("data", 36);
	head.writeUInt32LE(length, 40);
	return head;
}
