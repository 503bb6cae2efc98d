import type { DBSchema } from "idb";
import { logWarning } from "../../platform/log/appLog.ts";
import type { Heard } from "../../platform/recorder/microphone.ts";
import { NoteDatabase } from "./noteDatabase.ts";

/** Where a take lies in the film. */
export interface TakePlace {
	/** The name of its file. */
	label: string;
	startSec: number;
	/** So much was heard before the film moved. */
	trimStartSec: number;
}

interface Piece extends TakePlace {
	folder: string;
	number: number;
	sampleRate: number;
	/** As numbers of 16 bits: half as much room. */
	samples: Int16Array;
}

interface Tables extends DBSchema {
	pieces: { key: [folder: string, number: number]; value: Piece };
}

const notes = new NoteDatabase<Tables>("klipora-takes", [
	(created) => {
		created.createObjectStore("pieces", { keyPath: ["folder", "number"] });
	},
]);

const piecesOf = (folder: string) =>
	IDBKeyRange.bound([folder, 0], [folder, Number.MAX_VALUE]);

const betweenPiecesMs = 1000;
const loudest = 32767;

/**
 * Notes a take while it is spoken, for the case that the browser ends before it does. `hear`
 * gives what was heard since it was asked last. Returns what ends that; the notes stay.
 */
export function noteTake(
	folder: string,
	hear: () => (TakePlace & Heard) | undefined,
): () => void {
	let number = 0;
	const note = async () => {
		const heard = hear();
		if (!heard?.samples.length) return;
		const {
			samples: blocks,
			label,
			startSec,
			trimStartSec,
			sampleRate,
		} = heard;
		const samples = new Int16Array(framesIn(blocks));
		let at = 0;
		for (const block of blocks)
			for (const value of block)
				samples[at++] = Math.round(loudest * Math.max(-1, Math.min(1, value)));
		const place = { label, startSec, trimStartSec };
		const piece = { folder, number: number++, ...place, sampleRate, samples };
		await (await notes.open()).put("pieces", piece);
	};
	const timer = setInterval(
		() => note().catch((error) => logWarning("A take is not noted", error)),
		betweenPiecesMs,
	);
	return () => clearInterval(timer);
}

export const framesIn = (blocks: readonly Float32Array[]): number =>
	blocks.reduce((sum, { length }) => sum + length, 0);

/** A take that nobody has ended. */
export async function readNotedTake(
	folder: string,
): Promise<(TakePlace & Heard) | undefined> {
	const pieces = await (await notes.open()).getAll("pieces", piecesOf(folder));
	const last = pieces.at(-1);
	return (
		last && {
			...last,
			samples: pieces.map(({ samples }) =>
				Float32Array.from(samples, (value) => value / loudest),
			),
		}
	);
}

/** The take lies in the film by now, or nobody wants it. */
export async function forgetNotedTake(folder: string): Promise<void> {
	await (await notes.open()).delete("pieces", piecesOf(folder));
}
