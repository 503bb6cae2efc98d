import { open, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { bytesPerSecond, type Sound, soundRate } from "../openSound.ts";
import type { OpenJob } from "../work.ts";
import { captionLines } from "./captionLines.ts";
import { cutAtPauses, type Piece } from "./cutAtPauses.ts";
import type { Word } from "./word.ts";

/** Nobody speaks in what was sent. */
export class NothingSaidError extends Error {}

export interface Hearing {
	/** Recognisers take no more at once. */
	longestSec: number;
	/** So many pieces are listened to side by side. */
	atOnce: number;
	/** Gets a WAV file. */
	hear(piece: string): Promise<Word[]>;
}

/** Listens to a sound piece by piece, and writes its words down as captions. */
export async function writeCaptions(
	job: OpenJob<"/video/captions">,
	{ longestSec, atOnce, hear }: Hearing,
): Promise<void> {
	const { sound } = job.files;
	const pieces = await cutAtPauses(sound, longestSec);
	const heard: Word[][] = [];
	let next = 0;
	let doneSec = 0;
	const listen = async () => {
		while (next < pieces.length) {
			const index = next++;
			const piece = pieces[index] as Piece;
			const { fromSec, toSec } = piece;
			const words = await hear(await writePiece(job.folder, sound, piece));
			heard[index] = words.map(({ text, startSec, endSec }) => ({
				text,
				startSec: fromSec + startSec,
				endSec: fromSec + endSec,
			}));
			doneSec += toSec - fromSec;
			job.onProgress(Math.min(1, doneSec / sound.seconds));
		}
	};
	await Promise.all(Array.from({ length: atOnce }, listen));
	const segments = captionLines(heard.flat());
	if (!segments.length) throw new NothingSaidError();
	await writeFile(join(job.folder, job.output), JSON.stringify({ segments }));
}

async function writePiece(
	folder: string,
	{ path }: Sound,
	{ fromSec, toSec }: Piece,
): Promise<string> {
	const begin = Math.round(fromSec * soundRate) * 2;
	const samples = Buffer.alloc(Math.round((toSec - fromSec) * bytesPerSecond));
	const file = await open(path);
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
