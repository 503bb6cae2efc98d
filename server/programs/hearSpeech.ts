// Writes down what is said in WAV files, with a model that the operator has put there: a line
// for each file, with its words.
import { createRequire } from "node:module";
import { standsAlone } from "../../engine/render/text/breakWords.ts";
import type { SpeechModel } from "../jobs/speech/findSpeechModel.ts";
import { type HeardWord, wordsIn } from "../jobs/speech/wordsIn.ts";

/** Nobody says a word for longer. */
const longestWordSec = 0.8;

const { OfflineRecognizer, readWave } = createRequire(import.meta.url)(
	"sherpa-onnx-node",
);
const [model = "", threads, ...files] = process.argv.slice(2);
const { kind, files: parts, tokens }: SpeechModel = JSON.parse(model);
const recognizer = new OfflineRecognizer({
	modelConfig: {
		[kind]: {
			...parts,
			...(kind === "whisper" && { enableTokenTimestamps: true }),
			...(kind === "senseVoice" && { useInverseTextNormalization: 1 }),
		},
		tokens,
		numThreads: Number(threads),
	},
});
for (const [piece, file] of files.entries()) {
	const stream = recognizer.createStream();
	stream.acceptWaveform(readWave(file));
	recognizer.decode(stream);
	const { text, tokens, timestamps } = recognizer.getResult(stream);
	const words = wordsIn(text, joinTokens(tokens, timestamps));
	console.log(JSON.stringify({ piece, words }));
}

/** Models hear syllables; a blank begins a new word. */
function joinTokens(
	tokens: readonly string[],
	times: readonly number[],
): HeardWord[] {
	const words: HeardWord[] = [];
	for (const [at, token] of tokens.entries()) {
		const start = times[at];
		if (start === undefined) break;
		const end = Math.min(times[at + 1] ?? start + 0.3, start + longestWordSec);
		const last = words.at(-1);
		const isNew = /^[\s▁]/.test(token) || standsAlone(token);
		const word = token.replace(/^▁/, "");
		if (!last || isNew) words.push({ word, start, end });
		else {
			last.word += word;
			last.end = end;
		}
	}
	return words;
}
