import { existsSync } from "node:fs";
import { ffmpeg } from "../ffmpeg.ts";
import { hasPrograms, runProgram, type Surroundings } from "../runProgram.ts";
import type { Word } from "./word.ts";

/** Where Debian puts the English model. */
const model = "/usr/share/pocketsphinx/model/en-us";

export const hasPocketsphinx = async (): Promise<boolean> =>
	existsSync(model) && (await hasPrograms("pocketsphinx_continuous"));

/** Writes down what is said in English, without capitals or signs. */
export async function hearByPocketsphinx(
	samples: string,
	surroundings: Surroundings,
): Promise<Word[]> {
	const words: Word[] = [];
	const clear = `${samples}.clear.wav`;
	// More than that would take away from clear voices.
	await ffmpeg(surroundings, ["-i", samples, "-af", "afftdn=nr=6:nt=w", clear]);
	await runProgram(
		[
			...(["pocketsphinx_continuous", "-infile", clear] as const),
			...["-hmm", `${model}/en-us`, "-lm", `${model}/en-us.lm.bin`],
			...["-dict", `${model}/cmudict-en-us.dict`, "-logfn", "/dev/null"],
			// Without its silence, a sound's times would be wrong.
			...["-remove_silence", "no", "-time", "yes"],
		],
		surroundings,
		(line) => {
			// Breath and noise stand in brackets, "read(2)" is spoken in another way.
			const [, text, start, end] =
				/^([^<[+(\s][^\s(]*)(?:\(\d+\))? ([\d.]+) ([\d.]+) [\d.]+$/.exec(
					line,
				) ?? [];
			if (text)
				words.push({
					text: text.replace(/^i(?=$|')/, "I"),
					startSec: Number(start),
					endSec: Number(end),
				});
		},
	);
	return words;
}
