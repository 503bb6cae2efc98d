import { existsSync } from "node:fs";
import { readFile, writeFile } from "node:fs/promises";
import { ffmpeg } from "../ffmpeg.ts";
import { hasPrograms, runProgram, type Surroundings } from "../runProgram.ts";
import type { Word } from "./word.ts";

/** Where Debian puts the English model. */
const model = "/usr/share/pocketsphinx/model/en-us";

/** What takes longer is music. */
const longestWordSec = 2;

export const hasPocketsphinx = (): boolean =>
	existsSync(model) && hasPrograms("pocketsphinx_batch");

/** Writes down what is said in English, without capitals or signs. */
export async function hearByPocketsphinx(
	sound: string,
	surroundings: Surroundings,
): Promise<Word[]> {
	const [list, heard] = [`${sound}.list`, `${sound}.heard`];
	await ffmpeg(surroundings, [
		// More than that would take away from clear voices.
		...["-i", sound, "-af", "afftdn=nr=6:nt=w", "-f", "s16le", `${sound}.raw`],
	]);
	await writeFile(list, sound);
	await runProgram(
		[
			...(["pocketsphinx_batch", "-ctl", list, "-ctm", heard] as const),
			...["-adcin", "yes", "-cepext", ".raw", "-logfn", "/dev/null"],
			...["-hmm", `${model}/en-us`, "-lm", `${model}/en-us.lm.bin`],
			...["-dict", `${model}/cmudict-en-us.dict`],
			// Without its silence, a sound's times would be wrong.
			...["-remove_silence", "no"],
		],
		surroundings,
	);
	const lines = (await readFile(heard, "utf8")).split("\n");
	return lines.flatMap((line) => {
		const [, , start, length, word = ""] = line.trim().split(/\s+/);
		// Breath and noise stand in brackets, "read(2)" is spoken in another way.
		const text = word.replace(/\(\d+\)$/, "").replace(/^i(?=$|')/, "I");
		if (!text || /^[<[+]/.test(text)) return [];
		if (Number(length) > longestWordSec) return [];
		const startSec = Number(start);
		return { text, startSec, endSec: startSec + Number(length) };
	});
}
