/*
 * Films six seconds with ffmpeg, writes edit lists into the bytes and checks that filmAsEdited
 * leaves just the listed parts. Pictures are compared by hashes of what is decoded, sound by its
 * pitch, which rises steadily and so tells when it was made. The folder, the film and its hashes
 * are made once and shared by the tests.
 */
import { execFile } from "node:child_process";
import { mkdtemp, readFile, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { promisify } from "node:util";
import { afterAll, beforeAll, expect, test } from "vitest";
import { filmAsEdited } from "./filmAsEdited.ts";

const run = promisify(execFile);
let folder: string;
let whole: Buffer;
let filmed: string[];

const ffmpeg = async (...args: string[]) => {
	const options = ["-v", "error", "-y", ...args];
	return (await run("ffmpeg", options, { cwd: folder })).stdout;
};

beforeAll(async () => {
	folder = await mkdtemp(join(tmpdir(), "klipora-edits-"));
	// Some of its pictures are decoded before others that are shown earlier.
	await ffmpeg(
		...["-f", "lavfi", "-i", "testsrc2=d=6:s=128x72:r=10"],
		...["-f", "lavfi", "-i", "aevalsrc=sin(2*PI*(200+100*t)*t):d=6:s=48000"],
		...["-c:v", "libx264", "-g", "20", "-bf", "2", "-c:a", "aac", "whole.mp4"],
	);
	whole = await readFile(join(folder, "whole.mp4"));
	filmed = await picturesOf("whole.mp4");
});

afterAll(() => rm(folder, { recursive: true }));

type Edits = readonly (readonly [fromSec: number, toSec: number])[];

/** The film with such a list for its picture and its sound, all else as it was. */
function withEdits(film: Buffer, edits: Edits): Buffer<ArrayBuffer> {
	// Copies the boxes and builds moov and trak anew, as their lengths change with the list
	// inside. ffmpeg puts the index behind the media data here, so the places it tells stay right.
	// A list is only replaced: a track without edts stays uncut.
	const within = (from: number, to: number): Buffer[] => {
		const boxes: Buffer[] = [];
		for (let at = from; at < to; ) {
			const end = at + film.readUInt32BE(at);
			const name = film.toString("latin1", at + 4, at + 8);
			const isOuter = ["moov", "trak"].includes(name);
			if (name === "edts") boxes.push(listOf(scaleAfter(end)));
			else if (isOuter) boxes.push(box(name, ...within(at + 8, end)));
			else boxes.push(film.subarray(at, end));
			at = end;
		}
		return boxes;
	};
	// A track's edts lies before its mdhd, so the next one found is its own. The scale follows the
	// name, the version and two dates of four bytes each.
	const scaleAfter = (at: number) =>
		film.readUInt32BE(film.indexOf("mdhd", at) + 16);
	const listOf = (scale: number) => {
		// Zeros in front mean version 0, whose entries take 12 bytes.
		const head = Buffer.alloc(8);
		head.writeUInt32BE(edits.length, 4);
		const entries = edits.map(([fromSec, toSec]) => {
			const entry = Buffer.alloc(12);
			// Lengths count in the whole film's scale, a thousandth of a second, but beginnings in
			// the track's own.
			entry.writeUInt32BE((toSec - fromSec) * 1000, 0);
			// The first picture and the first sound that is heard come a little later.
			const late = scale === 48000 ? 1024 : scale / 5;
			// Sound from 1.3 s on begins at 62400 + 1024 = 63424.
			entry.writeUInt32BE(fromSec * scale + late, 4);
			// Normal speed as a 16.16 number; trackIn gives up on any other.
			entry.writeUInt32BE(1 << 16, 8);
			return entry;
		});
		return box("edts", box("elst", head, ...entries));
	};
	return Buffer.concat(within(0, film.length));
}

function box(name: string, ...parts: Buffer[]): Buffer {
	const head = Buffer.alloc(8);
	head.writeUInt32BE(
		parts.reduce((sum, { length }) => sum + length, 8),
		0,
	);
	head.write(name, 4, "latin1");
	return Buffer.concat([head, ...parts]);
}

test.each<[string, Edits, number]>([
	["its end", [[0, 2.4]], 2.4],
	["both ends", [[1.3, 4.1]], 2.8],
	[
		"all but three parts",
		[
			[0.4, 1.5],
			[2.2, 3],
			[5.1, 5.6],
		],
		2.4,
	],
])(
	"a film that lost %s shows and plays only the rest",
	async (_, edits, seconds) => {
		const edited = await filmAsEdited(new Blob([withEdits(whole, edits)]));
		// What was written has no cuts left, so a second pass hands back the same object.
		expect(await filmAsEdited(edited)).toBe(edited);
		const written = Buffer.from(await edited.arrayBuffer());
		await writeFile(join(folder, "edited.mp4"), written);
		// At ten pictures a second, 1.3 to 4.1 s keeps pictures 13 to 40.
		const left = edits.flatMap(([fromSec, toSec]) =>
			filmed.slice(Math.round(fromSec * 10), Math.round(toSec * 10)),
		);
		expect(await picturesOf("edited.mp4")).toEqual(left);

		// Its tone rises by 200 Hz each second.
		const tones = await tonesOf("edited.mp4");
		// One digit allows less than 0.05 s, so the number of tenths has to match.
		expect(tones.length / 10).toBeCloseTo(seconds, 1);
		let at = 0;
		for (const [fromSec, toSec] of edits) {
			// Leaves out the tenths next to a seam, where two tones may mix.
			for (let sec = 0.1; sec < toSec - fromSec - 0.2; sec += 0.1) {
				const tone = tones[Math.round((at + sec) * 10)] as number;
				// The phase (200 + 100t)t gives a pitch of 200 + 200t. One second into a part from
				// 1.3 s, the middle of the tenth is 2.35 s, so 670 Hz is expected.
				expect(
					Math.abs(tone - 200 - 200 * (fromSec + sec + 0.05)),
				).toBeLessThan(12);
			}
			at += toSec - fromSec;
		}
	},
);

/** What tells the pictures of each tenth of a second apart. */
async function picturesOf(name: string): Promise<string[]> {
	const listed = await ffmpeg(
		"-i",
		name,
		"-vf",
		"fps=10",
		"-an",
		"-f",
		"framemd5",
		"-",
	);
	const lines = listed
		.split("\n")
		.filter((line) => line && !line.startsWith("#"));
	// The last column is the hash; times stand in those before it and would differ after a cut.
	return lines.map((line) => line.split(",").at(-1)?.trim() ?? "");
}

/** How high the sound is in each tenth of a second. */
async function tonesOf(name: string): Promise<number[]> {
	await ffmpeg("-i", name, "-vn", "-ac", "1", "-f", "s16le", "sound.raw");
	const sound = await readFile(join(folder, "sound.raw"));
	const samples = new Int16Array(
		sound.buffer,
		sound.byteOffset,
		sound.length / 2,
	);
	return Array.from({ length: Math.round(samples.length / 4800) }, (_, i) => {
		const part = samples.subarray(i * 4800, (i + 1) * 4800);
		const turns = part.filter(
			(value, at) => value >= 0 && (part[at - 1] ?? 0) < 0,
		);
		// Each rise through zero is one turn, so a tenth of a second tells the pitch only in steps
		// of 10 Hz.
		return turns.length * 10;
	});
}

test("a film that nobody cut stays as it is", async () => {
	for (const content of [
		Uint8Array.from(whole),
		"Dear Ann, here are the photos.",
	]) {
		const film = new Blob([content]);
		expect(await filmAsEdited(film)).toBe(film);
	}
});
